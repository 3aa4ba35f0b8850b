#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Label;
}

namespace Corvane::World {

/// So many bytes of text, and never more: what would pass the end throws OutOfRangeError and changes nothing.
class CharBuffer {
 public:
  explicit CharBuffer(size_t bufferSize) : _buffer(bufferSize) {}

  std::string_view GetCharacters() const { return {_buffer.data(), _count}; }

  void Clear() { _count = 0; }
  void AppendString(std::string_view stringToAppend) { Replace(_count, 0, stringToAppend); }
  void AppendNumber(int64_t value, std::string_view numberGroupSeparator);
  /// In place of every "{0}" to "{9}" with that digit.
  void InjectParameter(int parameterId, const CharBuffer& parameterValue);

 private:
  void RequireRoom(size_t count) const;
  void Replace(size_t start, size_t length, std::string_view text);

  std::vector<char> _buffer;
  size_t _count = 0;
};

/// Formats texts that change every frame, and allocates nothing:
/// `TextBuilder::Instance()->SetStringToFormat("{0}:{1}").SetParam(0, minutes).SetParam(1, seconds).Flush(label)`.
class TextBuilder {
 public:
  /// Between groups of three digits; a comma unless one is given.
  using Separator = std::optional<std::string_view>;

  /// None until start-up has published it.
  static Shared<TextBuilder> Instance() { return _instance; }
  static void SetInstance(Shared<TextBuilder> instance) { _instance = std::move(instance); }

  TextBuilder& SetStringToFormat(std::string_view sourceString);
  TextBuilder& SetParam(int parameterIndex, int64_t value, Separator numberGroupSeparatorOverride = {});
  TextBuilder& SetParam(int parameterIndex, std::string_view value);
  void Flush(Ref<Label> textComponent) const;

  void FormatAndFlushNumberToRichText(Ref<Label> textComponent, int64_t number,
                                      Separator numberGroupSeparatorOverride = {});

 private:
  static constexpr std::string_view DefaultSeparator = ",";
  static inline Shared<TextBuilder> _instance;

  CharBuffer _mainCharBuffer{4096};
  CharBuffer _parameterCharBuffer{256};
};

}  // namespace Corvane::World
