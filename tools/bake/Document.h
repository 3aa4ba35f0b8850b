#pragma once

#include <filesystem>
#include <functional>
#include <set>
#include <span>
#include <string>

#include "engine/json/JsonValue.h"
#include "engine/math/Vector.h"

namespace Bake {

constexpr const char* ImportFileName = "import.json";

/// Any JSON value out of a file's text. Throws BakeError.
Engine::JsonValue ReadJson(const std::string& text, const std::string& file);
/// Any JSON value out of a file below `root`. Throws BakeError.
Engine::JsonValue ReadJsonFile(const std::filesystem::path& root, const std::string& file);
/// A JSON object out of a file below `root`. Throws BakeError.
Engine::JsonValue ReadDocument(const std::filesystem::path& root, const std::string& file);

/// What a folder's import.json says of one of its files; later lines change earlier ones.
Engine::JsonValue SettingsOfFile(const Engine::JsonValue& imports, const std::string& name,
                                 std::set<std::string>& usedPatterns);

/// "Lid" and "Handle" are "Lid/Handle"; either may be empty.
std::string BelowPlace(const std::string& place, const std::string& name);

Engine::JsonValue ListOf(std::initializer_list<Engine::JsonValue> items);
Engine::JsonValue ObjectOf(std::initializer_list<Engine::JsonValue::Entry> members);
/// Both to a thousandth.
Engine::JsonValue RoundedNumber(double number);
Engine::JsonValue RoundedPair(Engine::Vector2 pair);

/// Empty when the value is no object, or the member is missing or no list.
std::span<Engine::JsonValue> ItemsOfMember(Engine::JsonValue& object, std::string_view key);
std::span<const Engine::JsonValue> ItemsOfMember(const Engine::JsonValue& object, std::string_view key);

/// Empty when the value is no object, or the member is missing or no text.
std::string TextOfMember(const Engine::JsonValue& object, std::string_view key);

/// Like TextOfMember, but takes the text out of the object. Throws BakeError for another value; `file` is what that
/// names.
std::string TakeText(Engine::JsonValue& object, const std::string& key, const std::string& file);

/// Whether the object has that member, and it is that value.
bool Says(const Engine::JsonValue& object, std::string_view key, const Engine::JsonValue& value);

/// An object's "at"; zero where it has none, or no number.
Engine::Vector3 ReadPlace(const Engine::JsonValue& object);

/// Every text in the value, at any depth, but the keys.
void ForEachText(const Engine::JsonValue& value, const std::function<void(const std::string&)>& take);

/// A field by either of its spellings, `_likeThis` or "likeThis"; null when it is not written.
Engine::JsonValue* FindField(Engine::JsonValue& record, std::string_view name);
const Engine::JsonValue* FindField(const Engine::JsonValue& record, std::string_view name);

/// Records change key by key, unless they become another class. Everything else, lists and calls too, is replaced.
void MergeValue(Engine::JsonValue& value, const Engine::JsonValue& change);

}  // namespace Bake
