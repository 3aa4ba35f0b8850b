/*
 * Chooses by a field's C++ type how JSON fills it and how its value goes into a copy. The
 * overloads for collections and optionals call those of their items, so nested types work without
 * code of their own. FieldTypeOf, at the end, wraps the pair for one type into functions on
 * untyped pointers, which ContentReader and AuthoredCall use when they know a type only at run
 * time. The relinker is handed down through every level of a copy, so that references deep inside
 * can be turned to the copied objects.
 */
#pragma once

// How references, records and collections are read from content and copied. A type that holds references, or handles
// that a copy must not share, overloads CopyContent beside its ReadContent.

#include <concepts>
#include <optional>
#include <vector>

#include "engine/core/List.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/json/Json.h"
#include "engine/types/ContentReader.h"
#include "engine/types/Relinker.h"
#include "engine/types/Type.h"
#include "engine/types/ValueForms.h"

namespace Engine {

template <class T>
concept AuthoredRecord = std::derived_from<T, Record>;

/// A record of the saved or the remote kind, which is authored in its JSON form.
template <class T>
concept AuthoredAsJson = HasJsonMembers<T> && !AuthoredRecord<T>;

// The general case, for types without an overload of their own. Plain values are simply assigned,
// so a type whose assignment shares something needs its own overload.
template <class T>
void CopyContent(T& to, const T& from, const Relinker& relinker) {
  if constexpr (AuthoredRecord<T>) {
    relinker.CopyFields(to, from, TypeOf<T>());
  } else if constexpr (AuthoredAsJson<T>) {
    // The way through JSON builds a new value, where an assignment would share what the members
    // point to.
    to = FromJson<T>(ToJson(from));
  } else {
    to = from;
  }
}

// References

template <class T>
void ReadContent(Ref<T>& reference, const JsonValue& json, ContentReader& reader) {
  // ReadReference has already tested the object against T, so the cast only changes the pointer's
  // type; T may be an interface. Null stays null.
  reference = dynamic_cast<T*>(reader.ReadReference(json, &IsObjectOf<T>, typeid(T)));
}

template <class T>
void CopyContent(Ref<T>& to, const Ref<T>& from, const Relinker& relinker) {
  // A reference to an object that is copied along is turned to its copy; one to anything outside
  // keeps pointing at the original. A copied lamp thus gets its own bulb, but still refers to the
  // room it hangs in.
  Object* copy = relinker.FindCopy(from.GetId());
  to = copy ? dynamic_cast<T*>(copy) : from;
}

// Records

template <AuthoredRecord T>
void ReadContent(T& record, const JsonValue& json, ContentReader& reader) {
  TypeOf<T>();  // a class template is known from its first use
  reader.ReadFields(record, json);
}

template <AuthoredAsJson T>
void ReadContent(T& record, const JsonValue& json, ContentReader&) {
  record = FromJson<T>(json.ToText());
}

/// T is a Record, or an interface of records; "is" chooses the class.
template <class T>
void ReadContent(Shared<T>& shared, const JsonValue& json, ContentReader& reader) {
  if constexpr (AuthoredAsJson<T>) {
    shared = FromJson<Shared<T>>(json.ToText());
  } else {
    // Cleared first, so that null, or an error before the class is settled, doesn't leave the old
    // value.
    shared = nullptr;
    if (json.IsNull()) return;

    // An interface that is no Record has no usual class, so its content must name one with "is".
    const Type* usual = nullptr;
    if constexpr (AuthoredRecord<T>) usual = &TypeOf<T>();
    const Type& type = reader.ReadClass(json, usual);
    const Shared<Record> record = std::shared_ptr<Record>(type.New());
    shared = record.As<T>();
    // Tested before the fields are read, so a wrong class is reported as such and not as an
    // unknown field.
    if (!shared) throw ContentError(type.GetName() + " is no " + ShortNameOf(typeid(T)) + ".", "is");
    reader.ReadFields(*record, json);
  }
}

template <class T>
void CopyContent(Shared<T>& to, const Shared<T>& from, const Relinker& relinker) {
  if (!from) {
    to = nullptr;
  } else if constexpr (AuthoredAsJson<T>) {
    to = FromJson<Shared<T>>(ToJson(from));
  } else {
    // T may be an interface that knows nothing of Record, hence the cast across. It throws
    // std::bad_cast for an object that is no Record.
    const Record& original = dynamic_cast<const Record&>(*from);
    // The class of the object itself and not T, so that a derived record is copied whole.
    const Type& type = Type::Of(original);
    const Shared<Record> copy = std::shared_ptr<Record>(type.New());
    relinker.CopyFields(*copy, original, type);
    to = copy.As<T>();
  }
}

// Collections

template <class T>
void ReadContent(std::optional<T>& value, const JsonValue& json, ContentReader& reader) {
  if (json.IsNull()) return value.reset();
  // A new value is made even if there was one, so fields that the content leaves out have their
  // defaults and not old values.
  ReadContent(value.emplace(), json, reader);
}

template <class T>
void CopyContent(std::optional<T>& to, const std::optional<T>& from, const Relinker& relinker) {
  if (!from) return to.reset();
  CopyContent(to.emplace(), *from, relinker);
}

template <class Items>
void ReadContentItems(Items& items, const JsonValue& json, ContentReader& reader) {
  // Replaces the collection with default items, one for each in the content, before any is read.
  // An error in the third item is placed at [2].
  items = Items(json.Items().size());
  for (size_t i = 0; i < items.size(); ++i) reader.Within(i, [&] { ReadContent(items[i], json.Items()[i], reader); });
}

template <class Items>
void CopyContentItems(Items& to, const Items& from, const Relinker& relinker) {
  // This empties the destination first, so `to` and `from` must not be the same object.
  to = Items(from.size());
  for (size_t i = 0; i < from.size(); ++i) CopyContent(to[i], from[i], relinker);
}

template <class T>
void ReadContent(std::vector<T>& items, const JsonValue& json, ContentReader& reader) {
  ReadContentItems(items, json, reader);
}

template <class T>
void CopyContent(std::vector<T>& to, const std::vector<T>& from, const Relinker& relinker) {
  CopyContentItems(to, from, relinker);
}

template <class T>
void ReadContent(List<T>& list, const JsonValue& json, ContentReader& reader) {
  // Null and empty stay distinct: null gives a null list, and [] a list without items.
  list = json.IsNull() ? List<T>(nullptr) : List<T>();
  if (list) ReadContentItems(list.Items(), json, reader);
}

template <class T>
void CopyContent(List<T>& to, const List<T>& from, const Relinker& relinker) {
  to = from ? List<T>() : List<T>(nullptr);
  // For a null or empty source the line above has already made the right result.
  if (!from.IsNullOrEmpty()) CopyContentItems(to.Items(), from.Items(), relinker);
}

/// Keys are of a type that is written as text: text, an ENUM, a GUID, a reference.
template <class K, class V>
void ReadContent(OrderedMap<K, V>& map, const JsonValue& json, ContentReader& reader) {
  map = nullptr;
  if (json.IsNull()) return;

  map = OrderedMap<K, V>();
  for (const JsonValue::Entry& written : json.Entries()) {
    typename OrderedMap<K, V>::Entry entry{};
    reader.Within(written.Key, [&] {
      // The key is wrapped as a JSON text, so that it is read by the same overloads as any value;
      // an error in it is placed at the key too.
      ReadContent(entry.Key, JsonValue(written.Key), reader);
      ReadContent(entry.Value, written.Value, reader);
    });
    // Set only when both halves have been read, so the map never holds half an entry.
    map.Set(std::move(entry.Key), std::move(entry.Value));
  }
}

template <class K, class V>
void CopyContent(OrderedMap<K, V>& to, const OrderedMap<K, V>& from, const Relinker& relinker) {
  to = nullptr;
  if (!from) return;

  to = OrderedMap<K, V>();
  for (const auto& [key, value] : from) {
    typename OrderedMap<K, V>::Entry entry{};
    // Keys go through the relinker as well, since a key may be a reference to a copied object.
    CopyContent(entry.Key, key, relinker);
    CopyContent(entry.Value, value, relinker);
    to.Set(std::move(entry.Key), std::move(entry.Value));
  }
}

// One table for each T. The functions cast without a check, so a caller must pass pointers to a T;
// AuthoredCall does so by making its values with the parameter that holds the type.
template <class T>
inline const FieldType FieldTypeOf = {
    typeid(T),
    [](void* value, const JsonValue& json, ContentReader& reader) {
      ReadContent(*static_cast<T*>(value), json, reader);
    },
    [](void* to, const void* from, const Relinker& relinker) {
      CopyContent(*static_cast<T*>(to), *static_cast<const T*>(from), relinker);
    },
};

}  // namespace Engine
