#include "engine/core/Errors.h"

#include <dlfcn.h>
#include <execinfo.h>

#include "engine/core/Format.h"
#include "engine/core/Names.h"

namespace Engine {

Error::Error(const std::string& message, std::exception_ptr cause)
    : std::runtime_error(message), _cause(std::move(cause)), _frameCount(backtrace(_frames.data(), _frames.size())) {}

std::string Error::GetStackTrace() const {
  std::string trace;
  for (int i = 0; i < _frameCount; ++i) {
    Dl_info symbol;
    if (!dladdr(_frames[i], &symbol) || !symbol.dli_sname) continue;

    std::string function = Demangle(symbol.dli_sname);
    function = function.substr(0, function.find('('));
    bool makesTheError = trace.empty() && (function.ends_with("Error") || function.starts_with("Engine::Throw"));
    if (!makesTheError) trace += function + "()\n";
  }
  return trace;
}

ErrorDescription Describe(std::exception_ptr error) {
  if (!error) return {};
  try {
    std::rethrow_exception(error);
  } catch (const Error& known) {
    return {ShortNameOf(typeid(known)), known.what(), known.GetStackTrace(), known.GetCause()};
  } catch (const std::exception& other) {
    return {ShortNameOf(typeid(other)), other.what()};
  } catch (...) {
    return {"UnknownError", "Something was thrown that is no error."};
  }
}

void ThrowNullReference() { throw NullReferenceError(); }

void ThrowArgumentNull(std::string_view name) {
  throw ArgumentNullError(Format("Argument '{0}' must not be null", name));
}

void ThrowOutOfRange(int index, int count) {
  throw OutOfRangeError(Format("Index {0} is outside a list of {1}.", index, count));
}

}  // namespace Engine
