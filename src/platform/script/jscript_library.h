// The functions that JScript has beyond the standard's, or that work otherwise there, as far as
// scripts rely on them.
#pragma once

namespace platform {

// It is called with four native functions: one gives the milliseconds that local time is ahead of
// UTC at a moment, the next the date that a text means in local time, or undefined, the next the
// text of a date in a DateStyle, and the last that of a finite number. It gives an object that has
// the line and file in which a script last threw something else than an error.
inline constexpr char kJScriptLibrary[] = R"js((
function (offset, parseLocal, localText, localNumber) {
  var engine = Duktape, thrown = {}, Native = Date, NativeError = Error, dates = Date.prototype,
      getTime = dates.getTime, setTime = dates.setTime,
      define = Object.defineProperty, exec = RegExp.prototype.exec, strings = String.prototype,
      match = strings.match, replace = strings.replace, search = strings.search, groups = [],
      days = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'],
      months = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];
  // Errors count for the script that calls such a function, not for this text.
  function put(object, name, f) {
    delete f.fileName;
    define(object, name, { value: f, writable: true, configurable: true });
    return f;
  }

  // Clocks skip an hour in spring, in some places the one after midnight, but dates of data lie
  // there too. The script engine's own functions make them an hour earlier, and give the years
  // before 1971 the summer time of later ones. Here a date in such an hour keeps the local time
  // that it was set to. Local times are numbers as if they were in UTC.
  function localOf(date) {
    var moment = getTime.call(date), skipped = date.skipped;
    return skipped && skipped.moment === moment ? skipped.local : moment + offset(moment);
  }
  function setLocal(date, local) {
    var before = offset(local - 86400000), after = offset(local + 86400000);
    if (before === after) {
      setTime.call(date, local - before);
      return date;
    }
    var isAfter = offset(local - before) !== before && offset(local - after) === after;
    setTime.call(date, local - (isAfter ? after : before));
    if (localOf(date) - local) {
      var skipped = { moment: getTime.call(date), local: local };
      define(date, 'skipped', { value: skipped, configurable: true });
    }
    return date;
  }
  var parts = 'FullYear Month Date Day Hours Minutes Seconds Milliseconds'.split(' ');
  parts.forEach(function (part) {
    var get = dates['getUTC' + part], set = dates['setUTC' + part];
    put(dates, 'get' + part, function () { return get.call(new Native(localOf(this))); });
    if (set) put(dates, 'set' + part, function () {
      var local = new Native(localOf(this));
      set.apply(local, arguments);
      return getTime.call(setLocal(this, getTime.call(local)));
    });
  });
  put(dates, 'getTimezoneOffset', function () {
    return Math.round(0 - offset(getTime.call(this)) / 60000);
  });

  // Data write days and times without a zone as they are meant, so these are local. The script
  // engine takes +0800 for 800 hours, but knows +08:00.
  function dateOfStandardText(text) {
    var date = new Native(Native.parse(replace.call(text, /([T ].*[+-]\d\d)(\d\d)$/, '$1:$2')));
    return exec.call(/[T ].*(Z|[+-]\d\d(:?\d\d)?)$/, text) ? date : setLocal(date, +date);
  }
  function dateOfText(text) {
    if (exec.call(/^\d{4}(-\d\d){0,2}(T|$)/, text)) return dateOfStandardText(text);
    var zone = exec.call(/(?:UTC|GMT)(?:([+-]\d\d):?(\d\d))?/i, text),
        date = parseLocal(zone ? replace.call(text, zone[0], ' ') : text);
    if (!date) return dateOfStandardText(text);
    if (!zone) return date;
    var minutes = zone[1] ? zone[1] * 60 + +(zone[1][0] + zone[2]) : 0;
    return new Native(localOf(date) - minutes * 60000);
  }
  Date = put(dates, 'constructor', function Date(a, b, c, d, e, f, g) {
    if (!(this instanceof Native)) return String(new Native());
    var count = arguments.length;
    if (count > 1) {
      var local = Native.UTC(a, b, count > 2 ? c : 1, d || 0, e || 0, f || 0, g || 0);
      return setLocal(new Native(0), local);
    }
    if (count == 0) return new Native();
    return typeof a === 'string' ? dateOfText(a) : new Native(a instanceof Native ? +a : a);
  });
  Date.prototype = dates;
  put(Date, 'parse', function (text) { return +dateOfText(String(text)); });
  put(Date, 'UTC', Native.UTC);
  put(Date, 'now', Native.now);
  put(dates, 'getVarDate', function () { return this; });
  put(dates, 'getYear', function () {
    var year = this.getFullYear();
    return year >= 1900 && year < 2000 ? year - 1900 : year;
  });
  // Such texts are as 'Sat May 6 14:05:06 UTC+0800 2023'.
  function day(date) {
    return days[date.getDay()] + ' ' + months[date.getMonth()] + ' ' + date.getDate();
  }
  function time(date) {
    function two(number) { return (number < 10 ? '0' : '') + number; }
    var zone = -date.getTimezoneOffset(), minutes = Math.abs(zone);
    return [date.getHours(), date.getMinutes(), date.getSeconds()].map(two).join(':') + ' UTC' +
           (zone < 0 ? '-' : '+') + two(Math.floor(minutes / 60)) + two(minutes % 60);
  }
  put(dates, 'toString', function () {
    return isNaN(this) ? 'NaN' : day(this) + ' ' + time(this) + ' ' + this.getFullYear();
  });
  put(dates, 'toDateString', function () {
    return isNaN(this) ? 'NaN' : day(this) + ' ' + this.getFullYear();
  });
  put(dates, 'toTimeString', function () { return isNaN(this) ? 'NaN' : time(this); });
  function local(date, style) { return isNaN(date) ? 'NaN' : localText(date, style); }
  put(dates, 'toLocaleDateString', function () { return local(this, 0); });
  put(dates, 'toLocaleTimeString', function () { return local(this, 2); });
  put(dates, 'toLocaleString', function () { return local(this, 0) + ' ' + local(this, 2); });

  put(Number.prototype, 'toLocaleString', function () {
    return isFinite(this) ? localNumber(+this) : String(this);
  });

  // An error may begin with its number.
  Error = put(NativeError.prototype, 'constructor', function Error(number, description) {
    var isNumbered = arguments.length > 1,
        error = new NativeError(isNumbered ? description : number);
    if (isNumbered) error.number = number;
    return error;
  });
  Error.prototype = NativeError.prototype;

  // RegExp.$1 to $9 are the groups of the last match that any expression found.
  function keep(found) { if (found) groups = found; return found; }
  function keepLastOf(pattern, text) {
    replace.call(text, pattern, function () { groups = [].slice.call(arguments, 0, -2); });
  }
  [1, 2, 3, 4, 5, 6, 7, 8, 9].forEach(function (n) {
    define(RegExp, '$' + n, { get: function () { return groups[n] || ''; } });
  });
  put(RegExp.prototype, 'exec', function (text) { return keep(exec.call(this, text)); });
  put(RegExp.prototype, 'test', function (text) { return !!keep(exec.call(this, text)); });
  put(strings, 'match', function (pattern) {
    if (!(pattern && pattern.global)) return keep(match.call(this, pattern));
    keepLastOf(pattern, this);
    return match.call(this, pattern);
  });
  put(strings, 'search', function (pattern) {
    if (pattern instanceof RegExp) keep(exec.call(RegExp(pattern.source, pattern.ignoreCase ? 'i' : ''), this));
    return search.call(this, pattern);
  });
  put(strings, 'replace', function (pattern, by) {
    if (!(pattern instanceof RegExp)) return replace.call(this, pattern, by);
    if (typeof by !== 'function') {
      keepLastOf(pattern, this);
      return replace.call(this, pattern, by);
    }
    return replace.call(this, pattern, function () {
      groups = [].slice.call(arguments, 0, -2);
      return by.apply(undefined, arguments);
    });
  });

  engine.errThrow = function (value) {
    var place = !(value instanceof NativeError) && engine.act(-3);
    if (place && place.lineNumber) {
      thrown.lineNumber = place.lineNumber;
      thrown.fileName = place['function'].fileName;
    }
    return value;
  };
  return thrown;
}))js";

}  // namespace platform
