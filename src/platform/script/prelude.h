// The part of the binding that is written in JavaScript, because that is simpler.
#pragma once

namespace platform {

// Scripts may replace the built-in names, so the prelude keeps those that it needs.
inline constexpr char kPrelude[] = R"js((function () {
  var DateClass = Date, localTime = Date.UTC, text = String, define = Object.defineProperty,
      slice = Array.prototype.slice, sender;
  // Errors count for the script that calls such a function, not for this text.
  function transparent(f) { delete f.fileName; return f; }
  Enumerator = transparent(function (collection) {
    var items = [], at = 0;
    for (var i = 1, count = collection.Count; i <= count; ++i) items.push(collection.Item(i));
    this.atEnd = function () { return at >= items.length; };
    this.item = function () { return items[at]; };
    this.moveNext = function () { ++at; };
    this.moveFirst = function () { at = 0; };
  });
  define(Error.prototype, 'description', { get: function () { return this.message; } });
  return [
    function makeDate(year, month, day, hour, minute, second) {
      return new DateClass(year, month - 1, day, hour, minute, second);
    },
    function plainValue(value) {
      if (!(value instanceof DateClass)) return text(value);
      return localTime(value.getFullYear(), value.getMonth(), value.getDate(), value.getHours(),
                       value.getMinutes(), value.getSeconds());
    },
    function lend(scope, object, name, isSender) {
      function owner() { return isSender && sender && name in sender ? sender : object; }
      define(scope, name, {
        get: transparent(function () {
          var from = owner(), value = from[name];
          // A collection can be called too, but has its own members in place of a function's.
          return typeof value === 'function' && value.bind ? value.bind(from) : value;
        }),
        set: transparent(function (value) { owner()[name] = value; }),
        configurable: true
      });
    },
    function makePlaces(put) {
      return transparent(function () {
        var object = this, indexes = slice.call(arguments);
        return define({}, 'value', {
          set: transparent(function (value) { put.apply(object, indexes.concat([value])); })
        });
      });
    },
    transparent(function callAsSender(handler) {
      var outer = sender;
      sender = arguments[arguments.length - 1];
      try {
        handler.apply(undefined, slice.call(arguments, 1));
      } finally {
        sender = outer;
      }
    })
  ];
}))js";

}  // namespace platform
