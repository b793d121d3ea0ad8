#!/usr/bin/env python3
"""Compiles the type library source into C++.

usage: typelib.py res/zregn6.idl OUTPUT_FOLDER

Writes zregn6.h (for hosts), type_library.h/.cpp (the member tables behind calls by name),
enum_names.h/.cpp (the names that templates and expressions use), enum_values.h and
shells/INTERFACE.h
(see src/platform/com/shell.h). The source form is described at the top of res/zregn6.idl.
"""
import os
import re
import sys
import uuid

SCALARS = {  # Each type of the source has a C++ type and a ValueKind.
    'BOOL': ('VARIANT_BOOL', 'Bool'), 'I1': ('std::int8_t', 'I1'), 'I2': ('std::int16_t', 'I2'),
    'I4': ('std::int32_t', 'I4'), 'UI4': ('std::uint32_t', 'UI4'), 'I8': ('std::int64_t', 'I8'),
    'R4': ('float', 'R4'), 'R8': ('double', 'R8'), 'CY': ('CY', 'Currency'),
    'DATE': ('DATE', 'Date'), 'OLE_COLOR': ('OLE_COLOR', 'UI4'), 'BSTR': ('BSTR', 'Bstr'),
    'VARIANT': ('VARIANT', 'Variant'), 'POINTER': ('std::uint64_t', 'Pointer'),
    'IUnknown': ('IUnknown*', 'Unknown'), 'IDispatch': ('IDispatch*', 'Dispatch'),
}
NULL_RULES = {'S_OK', 'E_FAIL', 'CALL'}


class SourceError(Exception):
    pass


class Library:
    def __init__(self):
        self.name = self.version = self.id = None
        # These four are keyed by name. An enumeration holds its 'constants' as (name, value), and
        # its 'names' in templates as (value, name). A name table is only such a list of names.
        self.interfaces = {}
        self.enums = {}
        self.enum_aliases = {}
        self.names = {}
        self.classes = []  # Each class is (name, program id, interface, events).

    def guid(self, name):
        return uuid.uuid5(self.id, name)

    def cpp_type(self, name):
        if name in SCALARS:
            return SCALARS[name][0]
        if name in self.interfaces:
            return name + '*'
        if name in self.enums or name in self.enum_aliases:
            return name
        raise SourceError(f'unknown type {name}')

    def value_info(self, name, out=False, optional=False, parameter=None):
        kind, interface = 'None', 'nullptr'
        if name in SCALARS:
            kind = SCALARS[name][1]
        elif name in self.interfaces:
            kind, interface = 'Interface', f'&{name}::iid'
        elif name:
            kind = 'I4'
        label = f'u"{parameter}"' if parameter else 'nullptr'
        return (f'{{ValueKind::{kind}, {str(out).lower()}, {str(optional).lower()}, '
                f'{interface}, {label}}}')


class Parameter:
    def __init__(self, text):
        m = re.fullmatch(r'(?:(out|optional) )?(\w+): (\w+)', text.strip())
        if not m:
            raise SourceError(f'bad parameter "{text}"')
        self.out, self.optional = m[1] == 'out', m[1] == 'optional'
        self.name, self.type = m[2], m[3]


class Member:
    def __init__(self, match):
        self.id = int(match['id'], 0)
        self.kind = match['kind'] or 'method'
        self.name = match['name']
        self.parameters = [Parameter(p) for p in (match['parameters'] or '').split(',') if p.strip()]
        self.result = match['result'] or ''
        self.remark = match['remark']
        self.raw, self.unimplemented, self.null = False, False, 'E_POINTER'
        for attribute in re.findall(r'[\w=]+', match['attributes'] or ''):
            if attribute == 'raw':
                self.raw = True
            elif attribute == 'unimplemented':
                self.unimplemented = True
            elif attribute.startswith('null=') and attribute[5:] in NULL_RULES:
                self.null = attribute[5:]
            else:
                raise SourceError(f'unknown attribute {attribute}')
        if self.kind != 'method' and not self.result:
            raise SourceError(f'{self.name} has no type')


MEMBER = re.compile(r'(?P<id>-?\w+)\s+(?:(?P<kind>get|put|property|method)\s+)?(?P<name>\w+)'
                    r'(?:\((?P<parameters>[^)]*)\))?(?::\s*(?P<result>\w+))?'
                    r'(?:\s*\[(?P<attributes>[^]]*)\])?(?:\s*"(?P<remark>[^"]*)")?')
ENUMERATOR = re.compile(r'(?P<name>\w+)\s*=\s*(?P<value>-?\w+)(?:\s+"(?P<text>[^"]*)")?')


class Interface:
    def __init__(self, name, base, events):
        self.name, self.base, self.events = name, base, events
        self.members = []

    def chain(self, library):
        base = library.interfaces.get(self.base)
        return (base.chain(library) if base else []) + [self]


def parse(path, library):
    block = None
    for number, line in enumerate(open(path, encoding='utf-8'), 1):
        line = re.sub(r'(^|\s)//.*', '', line).strip()
        if not line:
            continue
        try:
            block = parse_line(path, line, block, library)
        except (SourceError, ValueError) as error:
            sys.exit(f'{path}:{number}: {error}')
    if block is not None:
        sys.exit(f'{path}: a closing brace is missing')


def parse_line(path, line, block, library):
    if line == '}':
        return None
    if block is not None:
        return add_to_block(line, block)
    if m := re.fullmatch(r'library (\w+) ([\d.]+) \{([\w-]+)\}', line):
        library.name, library.version, library.id = m[1], m[2], uuid.UUID(m[3])
    elif m := re.fullmatch(r'import "([^"]+)"', line):
        parse(os.path.join(os.path.dirname(path), m[1]), library)
    elif m := re.fullmatch(r'class (\w+) "([^"]+)"(?:: (\w+)(?:, (\w+))?)?', line):
        library.classes.append(m.groups())
    elif m := re.fullmatch(r'alias enum (\w+) = (\w+)', line):
        library.enum_aliases[m[1]] = m[2]
    elif m := re.fullmatch(r'(interface|events) (\w+)(?: : (\w+))? \{', line):
        interface = Interface(m[2], m[3], m[1] == 'events')
        return library.interfaces.setdefault(m[2], interface)
    elif m := re.fullmatch(r'(?:enum|flags) (\w+) \{', line):
        return library.enums.setdefault(m[1], {'constants': [], 'names': []})
    elif m := re.fullmatch(r'names (\w+) \{', line):
        return library.names.setdefault(m[1], [])
    else:
        raise SourceError(f'cannot read "{line}"')
    return None


def add_to_block(line, block):
    if isinstance(block, Interface):
        m = MEMBER.fullmatch(line)
        if not m:
            raise SourceError(f'cannot read member "{line}"')
        block.members.append(Member(m))
    elif isinstance(block, dict):
        if m := re.fullmatch(r'alias "([^"]+)" = (-?\w+)', line):
            block['names'].append((int(m[2], 0), m[1]))
            return block
        m = ENUMERATOR.fullmatch(line)
        if not m:
            raise SourceError(f'cannot read constant "{line}"')
        value = int(m['value'], 0)
        block['constants'].append((m['name'], value))
        if m['text'] is not None:
            block['names'].append((value, m['text']))
    else:
        m = re.fullmatch(r'(-?\w+)\s+"([^"]+)"', line)
        if not m:
            raise SourceError(f'cannot read name "{line}"')
        block.append((int(m[1], 0), m[2]))
    return block


def check(library):
    for interface in library.interfaces.values():
        names, ids = {}, {}
        if interface.base not in library.interfaces and interface.base not in (None, 'IDispatch'):
            sys.exit(f'{interface.name}: unknown base {interface.base}')
        for member in (m for i in interface.chain(library) for m in i.members):
            # A property may stand as a get line and a put line.
            if names.setdefault(member.name.lower(), member.id) != member.id:
                sys.exit(f'{interface.name}.{member.name} is declared twice')
            if ids.setdefault(member.id, member.name) != member.name:
                sys.exit(f'{interface.name}: id {member.id} is used twice')
        # A base that hands out an heir by a member As... has such a member for each of them.
        for base in interface.chain(library)[:-1]:
            heirs = {m.result for m in base.members if hands_out_heir(library, m)}
            if heirs and interface.name not in heirs:
                sys.exit(f'{base.name} needs the member As{interface.name[3:]}: {interface.name}')


def hands_out_heir(library, member):
    return member.name.startswith('As') and member.result in library.interfaces


def cpp_guid(guid):
    tail = ', '.join(f'0x{b:02X}' for b in guid.bytes[8:])
    return f'{{0x{guid.time_low:08X}, 0x{guid.time_mid:04X}, 0x{guid.time_hi_version:04X}, {{{tail}}}}}'


def signature(library, member, put):
    """Answers the C++ parameters of a member's function, with the result last."""
    parts = []
    for p in member.parameters:
        cpp = library.cpp_type(p.type)
        if p.out:
            parts.append(f'{cpp}* {p.name}')
        else:
            parts.append(f'const VARIANT& {p.name}' if cpp == 'VARIANT' else f'{cpp} {p.name}')
    if put:
        cpp = library.cpp_type(member.result)
        parts.append('const VARIANT& value' if cpp == 'VARIANT' else f'{cpp} value')
    elif member.result:
        parts.append(f'{library.cpp_type(member.result)}* result')
    return ', '.join(parts)


def functions(member):
    """Lists a member's functions as (name, is a put), in the order of the virtual table."""
    if member.kind == 'method':
        return [(member.name, False)]
    return [(f'{prefix}_{member.name}', prefix == 'put')
            for prefix in {'property': ('get', 'put')}.get(member.kind, (member.kind,))]


def ordered_interfaces(library):
    done = {}
    for interface in library.interfaces.values():
        for i in interface.chain(library):
            done.setdefault(i.name, i)
    return list(done.values())


def write_public_header(library):
    out = [f'// {library.name} {library.version}: what a host needs to use the engine from C++.\n'
           '#pragma once\n\n#include "platform/com/abi.h"\n']
    for name, enum in library.enums.items():
        out.append(f'enum {name} : std::int32_t {{')
        for constant, value in enum['constants']:
            out.append(f'  {constant} = {"static_cast<std::int32_t>(" + hex(value) + ")" if value > 0x7FFFFFFF else value},')
        out.append('};')
    for name, target in library.enum_aliases.items():
        out.append(f'using {name} = {target};')
    out.append('')
    interfaces = ordered_interfaces(library)
    out += [f'struct {i.name};' for i in interfaces if not i.events]
    for i in interfaces:
        out.append(f'\nstruct {i.name}' + ('' if i.events else f' : {i.base}') + ' {')
        out.append(f'  static constexpr IID iid{cpp_guid(library.guid(i.name))};')
        out.append('  static const InterfaceInfo info;')
        if i.events:
            out.append('  enum Event : DISPID {')
            out += [f'    {m.name} = {m.id},' for m in i.members]
            out.append('  };\n};')
            continue
        for m in i.members:
            for function, put in functions(m):
                out.append(f'  virtual HRESULT {function}({signature(library, m, put)}) = 0;')
        out.append(f'\n protected:\n  ~{i.name}() = default;\n}};')
    out.append(f'\ninline constexpr GUID LIBID_{library.name}{cpp_guid(library.id)};')
    for name, program, _, _ in library.classes:
        out.append(f'inline constexpr CLSID CLSID_{name}{cpp_guid(library.guid("class " + name))};')
        out.append(f'inline constexpr char16_t ProgID_{name}[] = u"{program}";')
    rows = ',\n    '.join(f'{{ProgID_{c[0]}, CLSID_{c[0]}}}' for c in library.classes)
    out.append(f'\nstruct {library.name}Class {{\n  const char16_t* programId;\n  CLSID id;\n}};\n'
               f'inline constexpr {library.name}Class {library.name}Classes[] = {{\n    {rows}}};')
    return '\n'.join(out) + '\n'


TYPE_LIBRARY_HEADER = '''#pragma once

#include "platform/com/type_info.h"

std::span<const InterfaceInfo* const> AllInterfaces();
'''


def write_member_tables(library):
    out = ['#include "type_library.h"\n\n#include "zregn6.h"\n']
    for i in ordered_interfaces(library):
        base = library.interfaces.get(i.base)
        # The six functions of IUnknown and IDispatch come first.
        slot = 6 + sum(len(functions(m)) for b in i.chain(library)[:-1] for m in b.members)
        rows = []
        out.append('namespace {')
        for m in i.members:
            parameters = 'std::span<const ValueInfo>{}'
            if m.parameters:
                parameters = f'{i.name}_{m.name}_{m.kind}'
                infos = ',\n    '.join(library.value_info(p.type, p.out, p.optional, p.name)
                                       for p in m.parameters)
                out.append(f'constexpr ValueInfo {parameters}[] = {{\n    {infos}}};')
            flags = {'method': 'kMemberMethod', 'get': 'kMemberGet', 'put': 'kMemberPut',
                     'property': 'kMemberGet | kMemberPut'}[m.kind] + (' | kMemberRaw' if m.raw else '')
            rows.append(f'    {{u"{m.name}", {m.id}, {flags}, {slot}, '
                        f'{library.value_info(m.result)}, {parameters}}},')
            slot += len(functions(m))
        members = '{}'
        if rows:
            members = f'{i.name}_members'
            out += [f'constexpr MemberInfo {members}[] = {{'] + rows + ['};']
        out.append('}  // namespace')
        out.append(f'const InterfaceInfo {i.name}::info{{u"{i.name}", {i.name}::iid, '
                   f'{"&" + base.name + "::info" if base else "nullptr"}, {members}}};\n')
    infos = ', '.join(f'&{i.name}::info' for i in ordered_interfaces(library))
    out.append('std::span<const InterfaceInfo* const> AllInterfaces() {\n'
               f'  static constexpr const InterfaceInfo* kAll[] = {{{infos}}};\n  return kAll;\n}}\n')
    return '\n'.join(out)


def write_enum_names(library):
    tables = {name: enum['names'] for name, enum in library.enums.items() if enum['names']}
    tables.update(library.names)
    header = ['// The names by which templates and expressions store values, one table each.\n'
              '#pragma once\n\n#include "Reuse/Model/EnumNameTable.h"\n\nnamespace ZRReuse {\n']
    source = ['#include "enum_names.h"\n\nnamespace ZRReuse {\n']
    for name, rows in tables.items():
        header.append(f'extern const EnumNameTable {name}Names;')
        source.append(f'static constexpr EnumName {name}Rows[] = {{')
        for value, text in rows:
            cpp = f'static_cast<std::int32_t>({hex(value)})' if value > 0x7FFFFFFF else str(value)
            source.append(f'    {{{cpp}, u"{text}"}},')
        source.append(f'}};\nconst EnumNameTable {name}Names{{{name}Rows}};\n')
    end = '\n}  // namespace ZRReuse\n'
    return '\n'.join(header) + end, '\n'.join(source) + end


def write_enum_values(library):
    out = ['// All values of each enumeration. A table proves with them that it has a row for each.\n'
           '#pragma once\n\n#include "zregn6.h"\n\nnamespace ZRReuse {\n']
    for name, enum in library.enums.items():
        constants = ', '.join(constant for constant, _ in enum['constants'])
        out.append(f'inline constexpr {name} {name}Values[] = {{{constants}}};')
    return '\n'.join(out) + '\n\n}  // namespace ZRReuse\n'


def shell_function(library, interface, member, function, put):
    """Writes one function of a shell, which finds the plain member that fits and calls it."""
    if member.unimplemented:
        types = re.sub(r' \w+(?=,|$)', '', signature(library, member, put))
        return f'  HRESULT {function}({types}) override {{ return E_NOTIMPL; }}'
    name = member.name
    in_names = [p.name for p in member.parameters if not p.out]
    call_arguments = ', '.join(f'*{p.name}' if p.out else f'shell::In({p.name})'
                               for p in member.parameters)
    required = [p.name for p in member.parameters if p.out]
    lines = [f'  HRESULT {function}({signature(library, member, put)}) override {{']
    if member.result and not put and member.null == 'CALL':
        lines.append(f'    ComPtr<{member.result}> unused;')
        lines.append('    if (!result) result = unused.Out();')
    elif member.result and not put:
        lines.append(f'    if (!result) return {member.null};')
    if required:
        lines.append(f'    if ({" || ".join("!" + r for r in required)}) return E_POINTER;')
    result = 'result, ' if member.result and not put else ''
    lines.append(f'    return shell::Guard({result}[&]() -> HRESULT {{')
    # The engine class is known only where the function is compiled.
    lines.append('      [[maybe_unused]] auto& self = this->Self();')
    lines.append('      using T = std::remove_reference_t<decltype(self)>;')
    if put:
        value = 'shell::InPut(value)'
        arguments = call_arguments + (', ' if call_arguments else '') + value
        lines.append(f'      if constexpr (requires {{ self.Set{name}({arguments}); }}) {{')
        lines.append(f'        return shell::Run([&]() -> decltype(auto) {{ return self.Set{name}({arguments}); }});')
        if not in_names:
            lines.append(f'      }} else if constexpr (requires {{ shell::Store(self.{name}, {value}); }}) {{')
            lines.append(f'        shell::Store(self.{name}, {value});')
            lines.append('        return S_OK;')
            lines.append(f'      }} else if constexpr (requires {{ {{ self.{name}() }} -> shell::Variable; }}) {{')
            lines.append(f'        shell::Store(self.{name}(), {value});')
            lines.append('        return S_OK;')
        lines.append(f'      }} else if constexpr (requires {{ &T::Set{name}; }}) {{')
        lines.append(f'        static_assert(!sizeof(T), "Set{name} does not take what the interface gives");')
    else:
        lines.append(f'      if constexpr (requires {{ self.{name}({call_arguments}); }}) {{')
        if member.result:
            lines.append(f'        shell::Give(result, self.{name}({call_arguments}));')
            lines.append('        return S_OK;')
        else:
            lines.append(f'        return shell::Run([&]() -> decltype(auto) {{ return self.{name}({call_arguments}); }});')
        if member.kind != 'method' and not in_names:
            lines.append(f'      }} else if constexpr (requires {{ shell::Give(result, self.{name}); }}) {{')
            lines.append(f'        shell::Give(result, self.{name});')
            lines.append('        return S_OK;')
        lines.append(f'      }} else if constexpr (requires {{ &T::{name}; }}) {{')
        lines.append(f'        static_assert(!sizeof(T), "{name} does not fit the interface");')
        heirs = [m.name for m in interface.members if hands_out_heir(library, m)]
        if name in heirs:  # A class that has one of these members has them all.
            lines.append(f'      }} else if constexpr (requires {{ &T::{heirs[0]}; }}) {{')
            lines.append(f'        static_assert(!sizeof(T), "{name} is missing");')
    lines += ['      }', '      return E_NOTIMPL;', '    });', '  }']
    return '\n'.join(lines)


def write_shell(library, i):
    base = library.interfaces.get(i.base)
    out = ['#pragma once\n\n#include "platform/com/shell.h"']
    if base:
        out.append(f'#include "shells/{base.name}.h"')
    base_shell = f'{base.name}Shell' if base else 'IDispatchShell'
    out.append('#include "zregn6.h"\n\nnamespace platform {\n')
    out.append(f'template <class Final, class I = {i.name}>')
    out.append(f'class {i.name}Shell : public {base_shell}<Final, I> {{\n public:')
    for m in i.members:
        out += [shell_function(library, i, m, function, put) for function, put in functions(m)]
    out.append(f'\n protected:\n  ~{i.name}Shell() = default;\n}};\n')
    out.append(f'template <>\nstruct ShellOf<{i.name}> {{\n  template <class Final>\n'
               f'  using Type = {i.name}Shell<Final>;\n}};\n\n}}  // namespace platform')
    return '\n'.join(out) + '\n'


def write_if_changed(path, text):
    if os.path.exists(path) and open(path, encoding='utf-8').read() == text:
        return
    os.makedirs(os.path.dirname(path), exist_ok=True)
    with open(path, 'w', encoding='utf-8') as file:
        file.write(text)


def main():
    source, folder = sys.argv[1:]
    library = Library()
    parse(source, library)
    check(library)
    try:
        files = {'zregn6.h': write_public_header(library),
                 'type_library.h': TYPE_LIBRARY_HEADER,
                 'type_library.cpp': write_member_tables(library),
                 'enum_values.h': write_enum_values(library)}
        files['enum_names.h'], files['enum_names.cpp'] = write_enum_names(library)
        for i in library.interfaces.values():
            if not i.events:
                files[f'shells/{i.name}.h'] = write_shell(library, i)
    except SourceError as error:
        sys.exit(f'{source}: {error}')
    for name, text in files.items():
        write_if_changed(os.path.join(folder, name), text)


if __name__ == '__main__':
    main()
