/*
 * Reads plain values from JSON into the C++ types of fields and parameters. The overloads for
 * compound types call those of their parts, and arrays of limited length pass through ItemsOf,
 * which checks their size. Lengths, names and ranges that don't fit throw ContentError. The reader
 * is only handed on here, so that all overloads can be called alike.
 */
#include "engine/types/ValueForms.h"

#include <utility>

#include "engine/core/Format.h"
#include "engine/math/Bounds.h"
#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "engine/math/Math.h"
#include "engine/math/Rect.h"
#include "engine/types/ContentReader.h"
#include "engine/types/RightNames.h"

namespace Engine {
namespace {

// Both limits are allowed. Equal ones shorten the message: 2 and 2 give "2 values are needed.", 2
// and 3 give "2 to 3 values are needed."
const std::vector<JsonValue>& ItemsOf(const JsonValue& json, size_t least, size_t most) {
  const std::vector<JsonValue>& items = json.Items();
  if (items.size() >= least && items.size() <= most) return items;
  throw ContentError(least == most ? Format("{0} values are needed.", least)
                                   : Format("{0} to {1} values are needed.", least, most));
}

/// Axes that the array leaves out stay as they are; one number is for all.
template <class Vector>
void ReadAxes(Vector& vector, const JsonValue& json, ContentReader& reader, size_t least) {
  if (json.IsNumber()) {
    // Read into an axis first, so that the axis type picks the overload: a whole number for
    // Vector2Int, a float for Vector3.
    ReadContent(vector.x, json, reader);
    vector = Vector(vector.x);
    return;
  }
  int axis = 0;
  // With `least` 2, the array [3, 4] turns a Vector3 of (5, 6, 7) into (3, 4, 7).
  for (const JsonValue& item : ItemsOf(json, least, Vector::length())) ReadContent(vector[axis++], item, reader);
}

Curve NamedCurve(const std::string& name) {
  if (name == "linear") return Curve::Linear(0, 0, 1, 1);
  if (name == "easeInOut") return Curve::EaseInOut(0, 0, 1, 1);
  // The slopes 0 and 2 are those of t * t at its ends; easeOut mirrors them with 2 and 0.
  if (name == "easeIn") return Curve({{0, 0, 0, 0}, {1, 1, 2, 2}});
  if (name == "easeOut") return Curve({{0, 0, 2, 2}, {1, 1, 0, 0}});
  throw ContentError(Format("No curve is named \"{0}\".", name));
}

float ReadSlope(const JsonValue& json) { return json == JsonValue("step") ? Infinity : json.AsFloat(); }

CurveKey ReadCurveKey(const JsonValue& json) {
  const std::vector<JsonValue>& items = ItemsOf(json, 2, 4);
  // Without slopes in the content, CurveKey's own defaults apply.
  if (items.size() == 2) return {items[0].AsFloat(), items[1].AsFloat()};
  // With three items, `back()` is the third again, so one slope serves both sides: [0, 1, 2] has 2
  // and 2, while [0, 1, 2, "step"] has 2 and infinity.
  return {items[0].AsFloat(), items[1].AsFloat(), ReadSlope(items[2]), ReadSlope(items.back())};
}

template <class Key>
std::vector<Key> ReadGradientKeys(const JsonValue& json, ContentReader& reader) {
  std::vector<Key> keys;
  for (const JsonValue& item : ItemsOf(json, 0, Gradient::MostKeys)) {
    const std::vector<JsonValue>& pair = ItemsOf(item, 2, 2);
    // The key is made with its first number alone, then its Value is filled in place, so that the
    // type of Value picks the overload.
    ReadContent(keys.emplace_back(Key{pair[0].AsFloat()}).Value, pair[1], reader);
  }
  return keys;
}

}  // namespace

void ReadContent(bool& value, const JsonValue& json, ContentReader&) { value = json.AsBool(); }
void ReadContent(int& value, const JsonValue& json, ContentReader&) { value = json.AsInt(); }
void ReadContent(int64_t& value, const JsonValue& json, ContentReader&) { value = json.AsInt64(); }
void ReadContent(float& value, const JsonValue& json, ContentReader&) { value = json.AsFloat(); }
void ReadContent(double& value, const JsonValue& json, ContentReader&) { value = json.AsDouble(); }
void ReadContent(std::string& text, const JsonValue& json, ContentReader&) { text = json.AsString(); }
// Null is a valid way to write an empty text here, so it is caught before a string is asked for.
void ReadContent(Text& text, const JsonValue& json, ContentReader&) { text = json.IsNull() ? Text() : json.AsString(); }
void ReadContent(JsonValue& value, const JsonValue& json, ContentReader&) { value = json; }
void ReadContent(Vector2& vector, const JsonValue& json, ContentReader& reader) { ReadAxes(vector, json, reader, 2); }
void ReadContent(Vector2Int& vector, const JsonValue& json, ContentReader& reader) {
  ReadAxes(vector, json, reader, 2);
}
void ReadContent(Vector3& vector, const JsonValue& json, ContentReader& reader) { ReadAxes(vector, json, reader, 2); }
void ReadContent(Vector4& vector, const JsonValue& json, ContentReader& reader) { ReadAxes(vector, json, reader, 4); }

void ReadContent(uint32_t& value, const JsonValue& json, ContentReader&) {
  // Checked in 64 bits, since the upper half of the range doesn't fit an int: 3000000000 passes,
  // -1 and 4294967296 are refused.
  if (!std::in_range<uint32_t>(json.AsInt64())) throw ContentError("The number is out of range.");
  value = static_cast<uint32_t>(json.AsInt64());
}

void ReadContent(Guid& guid, const JsonValue& json, ContentReader&) {
  const std::optional<Guid> parsed = Guid::Parse(json.AsString());
  // Thrown before the assignment, so a failed parse leaves the field as it was.
  if (!parsed) throw ContentError(Format("{0} is no GUID.", json.ToText()));
  guid = *parsed;
}

void ReadContent(Quaternion& rotation, const JsonValue& json, ContentReader& reader) {
  Vector3 degrees;
  // A lone number is the angle about z. It must not reach ReadAxes, which would give it to all
  // three axes.
  if (json.IsNumber()) {
    degrees.z = json.AsFloat();
  } else {
    ReadAxes(degrees, json, reader, 3);
  }
  rotation = FromEuler(degrees);
}

void ReadContent(Color& color, const JsonValue& json, ContentReader& reader) {
  if (json.IsString()) {
    const std::optional<Color> parsed = Color::Parse(json.AsString());
    if (!parsed) throw ContentError(Format("{0} is no colour.", json.ToText()));
    color = *parsed;
    return;
  }
  // Starting at 1 makes colours of three channels opaque: [1, 0, 0] has alpha 1. A lone number
  // sets alpha as well, so 0.5 is half transparent.
  Vector4 channels(1);
  ReadAxes(channels, json, reader, 3);
  color = {channels.r, channels.g, channels.b, channels.a};
}

void ReadContent(Rect& rect, const JsonValue& json, ContentReader&) {
  const std::vector<JsonValue>& items = ItemsOf(json, 4, 4);
  rect = {items[0].AsFloat(), items[1].AsFloat(), items[2].AsFloat(), items[3].AsFloat()};
}

void ReadContent(Bounds& bounds, const JsonValue& json, ContentReader& reader) {
  Vector3 center, size;
  ReadContent(center, json.At("center"), reader);
  // Takes the short forms of a vector too: a size of 2 means 2 along each axis.
  ReadContent(size, json.At("size"), reader);
  bounds = Bounds(center, size);
}

void ReadContent(Curve& curve, const JsonValue& json, ContentReader&) {
  if (json.IsString()) {
    curve = NamedCurve(json.AsString());
  } else if (json.IsNumber()) {
    curve = Curve::Constant(0, 1, json.AsFloat());
  } else {
    // Starts from an empty curve, so that keys the field had before don't mix with those of the
    // content.
    curve = Curve();
    for (const JsonValue& key : json.Items()) curve.AddKey(ReadCurveKey(key));
  }
}

void ReadContent(Gradient& gradient, const JsonValue& json, ContentReader& reader) {
  std::vector<Gradient::ColorKey> colors;
  std::vector<Gradient::AlphaKey> alphas;
  // Unlike the axes of a vector, what is left out does not keep its former value: the gradient is
  // replaced whole, blended unless "stepped" is true, and with an empty list for missing keys.
  Gradient::Mode mode = Gradient::Mode::Blended;
  for (const auto& [key, value] : json.Entries()) {
    if (key == "colors") {
      colors = ReadGradientKeys<Gradient::ColorKey>(value, reader);
    } else if (key == "alphas") {
      alphas = ReadGradientKeys<Gradient::AlphaKey>(value, reader);
    } else if (key == "stepped") {
      if (value.AsBool()) mode = Gradient::Mode::Stepped;
    } else {
      // An unknown key is refused, so that a misspelt "colors" is reported instead of giving a
      // gradient without colours.
      throw ContentError("A gradient has no such field (it has: colors, alphas, stepped)", key);
    }
  }
  gradient = Gradient(std::move(colors), std::move(alphas), mode);
}

int ReadEnumContent(const JsonValue& json, const EnumNames& names) {
  // A number is taken as it is, without a look at the names, so it need not match one of them.
  if (json.IsNumber()) return json.AsInt();
  const std::optional<int> value = names.Parse(json.AsString());
  // The list brings its own leading space or is empty, which is why the format has no space before
  // it.
  if (!value) throw ContentError(Format("{0} is no {1}{2}", json.ToText(), names.GetTypeName(), ListValuesOf(names)));
  return *value;
}

}  // namespace Engine
