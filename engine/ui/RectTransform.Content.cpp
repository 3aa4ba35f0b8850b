/*
 * Reads a UI object's place from content into anchors, pivot, size and position, and then lets
 * Place work out the rectangle. The keys are read in a fixed order, because later ones build on
 * what earlier ones have set.
 */
#include "engine/ui/RectTransform.h"

#include "engine/types/ContentReader.h"

// The short way in which a template says where a UI object goes; README.md has the keys.
namespace Engine {
namespace {

struct NamedAnchors {
  std::string_view Name;
  Vector4 MinAndMax;
};

constexpr NamedAnchors StretchingAnchors[] = {
    {"Fill", {0, 0, 1, 1}},         {"TopEdge", {0, 1, 1, 1}},   {"BottomEdge", {0, 0, 1, 0}},
    {"LeftEdge", {0, 0, 0, 1}},     {"RightEdge", {1, 0, 1, 1}}, {"Row", {0, 0.5f, 1, 0.5f}},
    {"Column", {0.5f, 0, 0.5f, 1}},
};

/// An alignment by its name, or [x, y].
Vector2 ReadShares(const JsonValue& json, ContentReader& reader) {
  if (json.IsString()) {
    Alignment alignment;
    ReadContent(alignment, json, reader);
    return ToShares(alignment);
  }
  Vector2 shares;
  ReadContent(shares, json, reader);
  return shares;
}

Vector4 ReadAnchors(const JsonValue& json, ContentReader& reader) {
  for (const NamedAnchors& named : StretchingAnchors) {
    if (json.IsString() && json.AsString() == named.Name) return named.MinAndMax;
  }
  // Four numbers are both anchors; a name or a pair falls through to one point, where both anchors
  // meet.
  if (json.IsArray() && json.Items().size() == 4) {
    Vector4 anchors;
    ReadContent(anchors, json, reader);
    return anchors;
  }
  const Vector2 point = ReadShares(json, reader);
  return {point, point};
}

}  // namespace

void RectTransform::ReadPlace(const JsonValue& json, ContentReader& reader) {
  const auto read = [&](const char* key, auto readValue) {
    if (const JsonValue* written = json.Find(key)) reader.Within(key, [&] { readValue(*written); });
  };
  Transform::ReadPlace(json, reader);
  // What a plain transform takes for its local position counts from the anchors here.
  if (json.Find("at")) _anchoredPosition = GetLocalPosition();

  // An inset without an anchor means the whole parent. This stands before the anchor is read, so
  // that a written one wins.
  if (json.Find("inset")) SetAnchors({0, 0}, {1, 1});
  read("anchor", [&](const JsonValue& written) { ReadAnchor(written, reader); });
  // Follows the anchor, which sets a pivot of its own that a written one must replace.
  read("pivot", [&](const JsonValue& written) { _pivot = ReadShares(written, reader); });
  read("size", [&](const JsonValue& written) { ReadContent(_sizeDelta, written, reader); });
  // Comes last: it needs the final anchors and pivot, and overrides the size along stretched axes.
  read("inset", [&](const JsonValue& written) { ReadInset(written, reader); });
  Place();
}

void RectTransform::ReadAnchor(const JsonValue& json, ContentReader& reader) {
  const Vector4 anchors = ReadAnchors(json, reader);
  _anchorMin = {anchors.x, anchors.y};
  _anchorMax = {anchors.z, anchors.w};
  for (int axis = 0; axis < 2; ++axis) {
    // An axis tied to one edge takes its pivot there, others the middle: TopEdge gives (0.5, 1).
    const bool isOnEdge = _anchorMin[axis] == _anchorMax[axis] && (_anchorMin[axis] == 0 || _anchorMin[axis] == 1);
    _pivot[axis] = isOnEdge ? _anchorMin[axis] : 0.5f;
  }
}

void RectTransform::ReadInset(const JsonValue& json, ContentReader& reader) {
  Padding inset;
  ReadContent(inset, json, reader);
  for (int axis = 0; axis < 2; ++axis) {
    if (_anchorMin[axis] == _anchorMax[axis]) continue;
    _sizeDelta[axis] = -inset[axis] - inset[axis + 2];
    // Insets of 10 left and 30 right with pivot 0.5 give a size delta of -40 and a shift of 10 -
    // 20 = -10. Adding keeps what "at" has set.
    _anchoredPosition[axis] += inset[axis] + _sizeDelta[axis] * _pivot[axis];
  }
}

}  // namespace Engine
