#pragma once

// The JSON forms of single values. Another type gets one by a ReadJson and a WriteJson in its own namespace.

#include <string>

#include "engine/json/JsonReader.h"
#include "engine/json/JsonRecord.h"
#include "engine/json/JsonWriter.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"

namespace Engine {

inline void ReadJson(JsonReader& reader, bool& value) { value = reader.ReadBool(); }
inline void WriteJson(JsonWriter& writer, bool value) { writer.WriteBool(value); }

inline void ReadJson(JsonReader& reader, int32_t& value) { value = reader.ReadInt32(); }
inline void WriteJson(JsonWriter& writer, int32_t value) { writer.WriteInteger(value); }

inline void ReadJson(JsonReader& reader, int64_t& value) { value = reader.ReadInt64(); }
inline void WriteJson(JsonWriter& writer, int64_t value) { writer.WriteInteger(value); }

inline void ReadJson(JsonReader& reader, float& value) { value = reader.ReadFloat(); }
inline void WriteJson(JsonWriter& writer, float value) { writer.WriteFloat(value); }

inline void ReadJson(JsonReader& reader, double& value) { value = reader.ReadDouble(); }
inline void WriteJson(JsonWriter& writer, double value) { writer.WriteDouble(value); }

void ReadJson(JsonReader& reader, std::string& text);
void WriteJson(JsonWriter& writer, const std::string& text);

/// Null when absent.
void ReadJson(JsonReader& reader, Text& text);
void WriteJson(JsonWriter& writer, const Text& text);
void WriteJson(JsonWriter& writer, const char* text);

/// Base64; null when absent.
void ReadJson(JsonReader& reader, List<uint8_t>& bytes);
void WriteJson(JsonWriter& writer, const List<uint8_t>& bytes);

/// The ticks.
void ReadJson(JsonReader& reader, TimeSpan& span);
void WriteJson(JsonWriter& writer, TimeSpan span);

/// ISO 8601 text.
void ReadJson(JsonReader& reader, DateTime& time);
void WriteJson(JsonWriter& writer, DateTime time);

/// The number of DateTime::ToBinary.
DateTime ReadJsonBinaryDate(JsonReader& reader);

/// {"x":0,"y":0,"z":0}
void ReadJson(JsonReader& reader, Vector3& vector);
void WriteJson(JsonWriter& writer, const Vector3& vector);

/// {"r":0,"g":0,"b":0,"a":0}
void ReadJson(JsonReader& reader, Color& color);
void WriteJson(JsonWriter& writer, const Color& color);

/// Written by name, read by name or number. A number without a name survives.
int ReadJsonEnum(JsonReader& reader, const EnumNames& names);
void WriteJsonEnum(JsonWriter& writer, const EnumNames& names, int value);

/// The keys of maps: text, or a number's digits as text.
void ReadJsonKey(JsonReader& reader, std::string& key);
void ReadJsonKey(JsonReader& reader, Text& key);
void ReadJsonKey(JsonReader& reader, int64_t& key);
inline void WriteJsonKey(JsonWriter& writer, const std::string& key) { writer.WriteKey(key); }
inline void WriteJsonKey(JsonWriter& writer, const Text& key) { writer.WriteKey(*key); }
void WriteJsonKey(JsonWriter& writer, int64_t key);

}  // namespace Engine
