#include <libxml/SAX2.h>
#include <libxml/parserInternals.h>

#include <algorithm>
#include <exception>
#include <memory>
#include <mutex>
#include <new>
#include <unordered_map>

#include "platform/text/characters.h"
#include "platform/text/encoding.h"
#include "platform/xml/xml.h"

namespace platform {
namespace {

std::string_view ViewOf(const xmlChar* start, const xmlChar* end) {
  return {reinterpret_cast<const char*>(start), static_cast<std::size_t>(end - start)};
}

struct ContextDeleter {
  void operator()(xmlParserCtxt* context) const {
    xmlFreeDoc(context->myDoc);
    xmlFreeParserCtxt(context);
  }
};

// The text is converted piece by piece as the library asks for more, since data texts are large.
int ReadPiece(void* source, char* buffer, int size) {
  auto& rest = *static_cast<std::u16string_view*>(source);
  std::size_t length = std::min<std::size_t>(rest.size(), size / 3);
  // A pair of surrogates stays together.
  if (length > 1 && length < rest.size() && IsHighSurrogate(rest[length - 1])) --length;
  const std::string piece = ToUtf8(rest.substr(0, length));
  rest.remove_prefix(length);
  piece.copy(buffer, piece.size());
  return piece.size();
}

// How much entities and the default values of attributes may add to a text, in characters. The
// library's own limits let one entity be used without end.
constexpr std::size_t kMostGrowth = 16, kFreeGrowth = 1 << 20;

class Reader {
 public:
  Reader(std::u16string_view text, XmlHandler& handler)
      : handler_(handler),
        rest_(text),
        allowance_(kMostGrowth * text.size() + kFreeGrowth),
        context_(xmlCreateIOParserCtxt(nullptr, nullptr, ReadPiece, nullptr, &rest_,
                                       XML_CHAR_ENCODING_UTF8)) {
    if (!context_) throw std::bad_alloc();
    context_->_private = this;
    xmlCtxtUseOptions(context_.get(), XML_PARSE_NONET | XML_PARSE_NOENT | XML_PARSE_IGNORE_ENC |
                                          XML_PARSE_NOERROR | XML_PARSE_NOWARNING);
    xmlSAXHandler& events = *context_->sax;
    events.startElementNs = OnStart;
    events.endElementNs = OnEnd;
    events.characters = events.ignorableWhitespace = events.cdataBlock = OnCharacters;
    events.comment = nullptr;
    events.processingInstruction = nullptr;
    events.reference = nullptr;
    events.externalSubset = nullptr;
    events.entityDecl = OnEntity;
    events.getEntity = OnReference;
  }

  bool Read() {
    xmlParseDocument(context_.get());
    if (failure_) std::rethrow_exception(failure_);
    return context_->wellFormed && !stopped_;
  }

  std::u16string Error() const {
    if (allowance_ == 0) return u"Entities and default values make the text many times as long";
    const xmlError* error = xmlCtxtGetLastError(context_.get());
    if (stopped_ || !error || !error->message) return {};
    std::string text = "Line " + std::to_string(error->line) + ": " + error->message;
    while (text.back() == '\n') text.pop_back();
    return FromUtf8(text);
  }

 private:
  static Reader& ReaderOf(void* context) {
    return *static_cast<Reader*>(static_cast<xmlParserCtxt*>(context)->_private);
  }

  // Answers false when the text has grown too much.
  bool Spend(std::size_t characters) {
    allowance_ -= std::min(characters, allowance_);
    return allowance_ > 0;
  }

  // No exception may cross the library: it is kept until the reading has ended.
  template <class Step>
  static void Guarded(void* context, Step step) {
    Reader& self = ReaderOf(context);
    if (self.stopped_) return;
    try {
      self.stopped_ = !step(self);
    } catch (...) {
      self.failure_ = std::current_exception();
      self.stopped_ = true;
    }
    if (self.stopped_) xmlStopParser(self.context_.get());
  }

  static void OnStart(void* context, const xmlChar* name, const xmlChar*, const xmlChar*, int,
                      const xmlChar**, int count, int, const xmlChar** attributes) {
    Guarded(context, [&](Reader& self) {
      self.attributes_.resize(count);
      for (XmlAttribute& attribute : self.attributes_) {
        if (!self.Spend(1 + attributes[4] - attributes[3])) return false;
        attribute.name = self.NameOf(attributes[0]);
        FromUtf8(ViewOf(attributes[3], attributes[4]), attribute.value);
        attributes += 5;
      }
      return self.handler_.StartElement(self.NameOf(name), self.attributes_);
    });
  }

  static void OnEnd(void* context, const xmlChar*, const xmlChar*, const xmlChar*) {
    Guarded(context, [&](Reader& self) {
      self.handler_.EndElement();
      return true;
    });
  }

  static void OnCharacters(void* context, const xmlChar* text, int length) {
    Guarded(context, [&](Reader& self) {
      FromUtf8(ViewOf(text, text + length), self.characters_);
      self.handler_.Characters(self.characters_);
      return true;
    });
  }

  // An entity that lies outside the text stays unknown.
  static void OnEntity(void* context, const xmlChar* name, int type, const xmlChar* publicId,
                       const xmlChar* systemId, xmlChar* content) {
    if (type != XML_INTERNAL_GENERAL_ENTITY) return;
    xmlSAX2EntityDecl(context, name, type, publicId, systemId, content);
  }

  // The library asks at each use of an entity, in attributes too, and before it expands it.
  static xmlEntity* OnReference(void* context, const xmlChar* name) {
    Reader& self = ReaderOf(context);
    xmlEntity* const entity = xmlSAX2GetEntity(context, name);
    if (!entity || self.Spend(1 + entity->length)) return entity;
    self.stopped_ = true;
    // Otherwise the library would look for the entity by itself.
    static_cast<xmlParserCtxt*>(context)->wellFormed = false;
    return nullptr;
  }

  // The library keeps one copy of each name, so its address tells the name.
  const std::u16string& NameOf(const xmlChar* name) {
    const auto [found, isNew] = names_.try_emplace(name);
    if (isNew) found->second = FromUtf8(reinterpret_cast<const char*>(name));
    return found->second;
  }

  XmlHandler& handler_;
  std::u16string_view rest_;
  std::size_t allowance_;
  std::unique_ptr<xmlParserCtxt, ContextDeleter> context_;
  std::unordered_map<const xmlChar*, std::u16string> names_;
  std::vector<XmlAttribute> attributes_;
  std::u16string characters_;
  std::exception_ptr failure_;
  bool stopped_ = false;
};

}  // namespace

bool ReadXml(std::u16string_view text, XmlHandler& handler, std::u16string* error) {
  if (text.empty()) return false;
  // The library would start by itself, but not safely for several threads.
  static std::once_flag started;
  std::call_once(started, xmlInitParser);
  Reader reader(text, handler);
  const bool read = reader.Read();
  if (error) *error = reader.Error();
  return read;
}

}  // namespace platform
