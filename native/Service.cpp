/*
 * Carries out calls by name. Invoke first writes the call into Told, so that failed calls are
 * recorded too, then looks up the method, compares the kinds of the arguments with its signature,
 * runs it and checks the kind of the answer. Whatever doesn't fit throws NativeError.
 */
#include "native/Service.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "native/Told.h"

namespace Native {
namespace {

/// Writes arguments as they stand in a line of Told.
struct ArgumentWriter {
  static constexpr size_t LongestText = 4000;  // a saved world is told by its beginning

  std::string operator()(std::monostate) const { return "null"; }
  std::string operator()(bool flag) const { return flag ? "true" : "false"; }
  std::string operator()(int number) const { return std::to_string(number); }
  std::string operator()(int64_t number) const { return std::to_string(number); }
  std::string operator()(float number) const { return Format("{0}", number); }
  std::string operator()(const Text& text) const { return text ? text->substr(0, LongestText) : "null"; }
  std::string operator()(const Bytes& bytes) const { return bytes.Data.substr(0, LongestText); }
  std::string operator()(const Value& value) const { return std::visit(*this, value); }
  std::string operator()(const Shared<Service>& service) const { return service ? "object" : "null"; }

  template <class T>
  std::string operator()(const List<T>& items) const {
    return items ? "[" + Join(items.Items()) + "]" : "null";
  }

  template <class T>
  std::string Join(const std::vector<T>& items) const {
    std::string text;
    // The first item is known by its address and gets no comma before it; items 1, 2 and 3 give
    // "1, 2, 3".
    for (const T& item : items) text += (&item == items.data() ? "" : ", ") + (*this)(item);
    return text;
  }
};

// Compares only which alternative is held, not its content; that is why default values can serve
// as a signature.
bool AreOfOneKind(const Value& a, const Value& b) { return a.index() == b.index(); }

}  // namespace

Service::Service(std::string name, Fallback fallback) : _name(std::move(name)), _fallback(std::move(fallback)) {}

Value Service::Invoke(std::string_view method, const Arguments& arguments, const Value& blank) {
  const std::string fullName = (_name.empty() ? "" : _name + ".") + std::string(method);
  Told::Add(fullName + "(" + ArgumentWriter().Join(arguments) + ")");

  const auto found = _methods.find(method);
  if (found == _methods.end()) {
    // The fallback's answer goes back unchecked, so it has to keep to the kind of the blank
    // itself.
    if (_fallback) return _fallback(method, blank);
    throw NativeError(Format("The phone has no method {0}.", fullName));
  }
  // Differing counts fail as well. Nothing is converted: an int given for an int64_t parameter is
  // refused.
  if (!std::ranges::equal(arguments, found->second.Signature, AreOfOneKind)) {
    throw NativeError(Format("The phone's method {0} takes other arguments.", fullName));
  }

  // The copy keeps the running function alive when it redefines its own name or closes the
  // service.
  const auto body = found->second.Body;  // a method may replace itself
  Value answer = body(arguments);
  // A caller without interest in the result passes an empty blank and accepts any answer. For the
  // others this check makes the std::get in Call succeed.
  if (!std::holds_alternative<std::monostate>(blank) && !AreOfOneKind(answer, blank)) {
    throw NativeError(Format("The phone's method {0} gives another type of result.", fullName));
  }
  return answer;
}

void Service::DefineConstant(std::string method, Value answer) {
  // The signature is empty, so a call with any argument is refused.
  _methods[std::move(method)] = {{}, [answer = std::move(answer)](const Arguments&) { return answer; }};
}

void Service::Close() {
  _methods.clear();
  // Without methods and fallback every Invoke ends in the "no method" error, even for those who
  // still hold the service.
  _fallback = nullptr;
}

}  // namespace Native
