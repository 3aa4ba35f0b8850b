#pragma once

#include <cstdint>
#include <cstring>
#include <span>

namespace Engine {

/// A number for some data, made fast. Other data has another one, but for one case in some 10 to the 17th.
class ContentHash {
 public:
  explicit ContentHash(uint64_t start = 0x9E3779B97F4A7C15) : _value(start) {}

  uint64_t Get() const { return _value; }

  void Add(uint64_t word) { Add(word, 0); }

  /// Of a type without gaps.
  template <class T>
  void Add(std::span<const T> items) {
    const auto bytes = std::as_bytes(items);
    uint64_t words[2];
    size_t at = 0;
    for (; at + sizeof words <= bytes.size(); at += sizeof words) {
      std::memcpy(words, &bytes[at], sizeof words);
      Add(words[0], words[1]);
    }
    words[0] = words[1] = 0;
    if (at < bytes.size()) std::memcpy(words, &bytes[at], bytes.size() - at);
    Add(words[0], words[1] ^ bytes.size() << 32);
  }

 private:
  /// Two words at a time, as each step waits for the one before.
  void Add(uint64_t one, uint64_t other) {
    __extension__ using Wide = unsigned __int128;
    const Wide product = Wide(_value ^ one) * (other ^ 0xD6E8FEB86659FD93);
    _value = static_cast<uint64_t>(product) ^ static_cast<uint64_t>(product >> 64);
  }

  uint64_t _value;
};

}  // namespace Engine
