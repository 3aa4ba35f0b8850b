#pragma once

#include <cstddef>
#include <string>

#include "engine/core/Errors.h"

namespace Engine {

/// Text that is no JSON, or a value of another kind than was asked for.
class JsonError : public Error {
 public:
  explicit JsonError(const std::string& message, size_t offset = 0) : Error(message), _offset(offset) {}

  /// The byte at which reading stopped, counted from 0; 0 too where no text was being read.
  size_t GetOffset() const { return _offset; }

 private:
  size_t _offset;
};

}  // namespace Engine
