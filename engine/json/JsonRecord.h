#pragma once

// All that the header of a record needs. Whoever reads or writes one includes Json.h.

#include <cstdint>
#include <optional>

#include "engine/core/DateTime.h"
#include "engine/core/Enum.h"
#include "engine/core/List.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"

namespace Engine {

class JsonReader;
class JsonWriter;

/// Reads and writes the members of one record. The root of a large tree is compiled once: its header ends with
/// `extern template struct Engine::JsonRecord<Root>;`, and one source file has the same line without `extern`.
template <class T>
struct JsonRecord {
  static void Read(JsonReader& reader, T& record);
  static void Write(JsonWriter& writer, const T& record);
};

}  // namespace Engine
