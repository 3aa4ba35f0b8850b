#pragma once

#include <cstdint>
#include <cstring>
#include <span>

namespace Engine {

/// A number for some data, made fast. Other data has another one, but for one case in some 10 to the 19th.
class ContentHash {
 public:
  explicit ContentHash(uint64_t start = 0x9E3779B97F4A7C15) : _value(start) {}

  uint64_t Get() const { return _value; }

  void Add(uint64_t word) {
    _value = (_value ^ word) * 0xD6E8FEB86659FD93;
    _value ^= _value >> 32;
  }

  /// Of a type without gaps.
  template <class T>
  void Add(std::span<const T> items) {
    const auto bytes = std::as_bytes(items);
    uint64_t word = 0;
    size_t at = 0;
    for (; at + sizeof word <= bytes.size(); at += sizeof word) {
      std::memcpy(&word, &bytes[at], sizeof word);
      Add(word);
    }
    word = 0;
    if (at < bytes.size()) std::memcpy(&word, &bytes[at], bytes.size() - at);
    Add(word ^ bytes.size() << 32);
  }

 private:
  uint64_t _value;
};

}  // namespace Engine
