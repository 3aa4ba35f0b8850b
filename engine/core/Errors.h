#pragma once

#include <array>
#include <exception>
#include <stdexcept>
#include <string>
#include <string_view>

namespace Engine {

/// Base of everything that the engine and the game throw. Remembers where it was made.
class Error : public std::runtime_error {
 public:
  explicit Error(const std::string& message, std::exception_ptr cause = nullptr);

  /// The error that led to this one, or none.
  std::exception_ptr GetCause() const { return _cause; }
  /// One function a line, innermost first.
  std::string GetStackTrace() const;

 private:
  std::exception_ptr _cause;
  std::array<void*, 24> _frames;
  int _frameCount;
};

/// Declares a kind of error, with the message that it has when none is given.
#define ERROR_KIND(Name, BaseClass, defaultMessage)                                                \
  class Name : public BaseClass {                                                                  \
   public:                                                                                         \
    explicit Name(const std::string& message = defaultMessage, std::exception_ptr cause = nullptr) \
        : BaseClass(message, std::move(cause)) {}                                                  \
  }

ERROR_KIND(ArgumentError, Error, "An argument is not valid.");
ERROR_KIND(ArgumentNullError, ArgumentError, "An argument is absent.");
ERROR_KIND(OutOfRangeError, ArgumentError, "A value is out of range.");
ERROR_KIND(InvalidOperationError, Error, "The operation is not valid now.");
ERROR_KIND(ObjectDisposedError, InvalidOperationError, "The object has been disposed.");
ERROR_KIND(NotImplementedError, Error, "The operation is not implemented.");
ERROR_KIND(NotSupportedError, Error, "The operation is not supported.");
ERROR_KIND(NullReferenceError, Error, "A reference to nothing was used.");
ERROR_KIND(KeyNotFoundError, Error, "The key is not in the map.");
ERROR_KIND(InvalidCastError, Error, "The object is not of that type.");
ERROR_KIND(MissingComponentError, Error, "The object has no such component.");
ERROR_KIND(FormatError, Error, "The text is not of the right form.");
ERROR_KIND(OverflowError, Error, "The number is too large.");
ERROR_KIND(InvalidDataError, Error, "The data is damaged.");
ERROR_KIND(AggregateError, Error, "An error occurred.");
ERROR_KIND(OperationCancelled, Error, "The operation was cancelled.");

/// What can be told of anything thrown.
struct ErrorDescription {
  std::string Kind;  // the class without its namespace: "NullReferenceError"
  std::string Message;
  std::string StackTrace;
  std::exception_ptr Cause;
};

ErrorDescription Describe(std::exception_ptr error);

// Out of line, so that a checked access stays a comparison and a jump.
[[noreturn]] void ThrowNullReference();
[[noreturn]] void ThrowArgumentNull(std::string_view name);
[[noreturn]] void ThrowOutOfRange(int index, int count);

}  // namespace Engine
