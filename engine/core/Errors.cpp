#include "engine/core/Errors.h"

#include <dlfcn.h>
#include <execinfo.h>

#include <mutex>
#include <unordered_map>

#include "engine/core/Format.h"
#include "engine/core/Names.h"

namespace Engine {
namespace {

/// Empty when it has no name. The answers are kept: a search takes a fraction of a millisecond, and a broken toy fails
/// in every frame.
std::string FindFunctionAt(void* address) {
  // Never destroyed: errors are logged while the program's statics end.
  static auto* functions = new std::unordered_map<void*, std::string>;
  static std::mutex mutex;
  const std::lock_guard lock(mutex);

  const auto [entry, isNew] = functions->try_emplace(address);
  if (Dl_info symbol; isNew && dladdr(address, &symbol) && symbol.dli_sname) {
    const std::string signature = Demangle(symbol.dli_sname);
    entry->second = signature.substr(0, signature.find('('));
  }
  return entry->second;
}

}  // namespace

Error::Error(const std::string& message, std::exception_ptr cause)
    : std::runtime_error(message), _cause(std::move(cause)), _frameCount(backtrace(_frames.data(), _frames.size())) {}

std::string Error::GetStackTrace() const {
  std::string trace;
  for (int i = 0; i < _frameCount; ++i) {
    // The call itself: where it returns to may be the next function.
    const std::string function = FindFunctionAt(static_cast<char*>(_frames[i]) - 1);
    if (function.empty()) continue;

    const bool makesTheError = trace.empty() && (function.ends_with("Error") || function.starts_with("Engine::Throw"));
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
