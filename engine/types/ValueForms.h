/*
 * Declares how plain values are read from JSON, with one signature for all types, so that
 * templates can call ReadContent without knowing which type they have. The value is changed in
 * place, which lets a short vector array keep the axes it leaves out. Named enums share one
 * template that leaves the parsing to ReadEnumContent.
 */
#pragma once

// How plain values are written in content; README.md shows them. A type of another room gets its form by an overload
// of ReadContent beside it.

#include <cstdint>
#include <string>

#include "engine/core/Enum.h"
#include "engine/core/Guid.h"
#include "engine/core/Text.h"
#include "engine/math/Vector.h"

namespace Engine {

// Declarations are enough for references; a caller that makes such a value includes its header.
class ContentReader;
class Curve;
class Gradient;
class JsonValue;
struct Bounds;
struct Color;
struct Rect;

void ReadContent(bool& value, const JsonValue& json, ContentReader& reader);
void ReadContent(int& value, const JsonValue& json, ContentReader& reader);
// Throws ContentError outside 0 to 4294967295.
void ReadContent(uint32_t& value, const JsonValue& json, ContentReader& reader);
void ReadContent(int64_t& value, const JsonValue& json, ContentReader& reader);
void ReadContent(float& value, const JsonValue& json, ContentReader& reader);
void ReadContent(double& value, const JsonValue& json, ContentReader& reader);
void ReadContent(std::string& text, const JsonValue& json, ContentReader& reader);
void ReadContent(Text& text, const JsonValue& json, ContentReader& reader);
void ReadContent(Guid& guid, const JsonValue& json, ContentReader& reader);
void ReadContent(JsonValue& value, const JsonValue& json, ContentReader& reader);
void ReadContent(Vector2& vector, const JsonValue& json, ContentReader& reader);
void ReadContent(Vector2Int& vector, const JsonValue& json, ContentReader& reader);
void ReadContent(Vector3& vector, const JsonValue& json, ContentReader& reader);
void ReadContent(Vector4& vector, const JsonValue& json, ContentReader& reader);
// One number turns about z; an array needs all three angles.
void ReadContent(Quaternion& rotation, const JsonValue& json, ContentReader& reader);
void ReadContent(Color& color, const JsonValue& json, ContentReader& reader);
void ReadContent(Rect& rect, const JsonValue& json, ContentReader& reader);
void ReadContent(Bounds& bounds, const JsonValue& json, ContentReader& reader);
// Takes the name of a curve, one number, or a list of keys with two to four items each.
void ReadContent(Curve& curve, const JsonValue& json, ContentReader& reader);
void ReadContent(Gradient& gradient, const JsonValue& json, ContentReader& reader);

// Works on int, so the parsing is not repeated for each enum. Throws ContentError for an unknown
// name.
int ReadEnumContent(const JsonValue& json, const EnumNames& names);

template <NamedEnum E>
void ReadContent(E& value, const JsonValue& json, ContentReader&) {
  value = static_cast<E>(ReadEnumContent(json, GetEnumNames(value)));
}

}  // namespace Engine
