#pragma once

#include <concepts>
#include <type_traits>

#include "engine/core/List.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "engine/math/Random.h"
#include "game/util/Namespaces.h"

/// Searches run from the end of a list, so of several matches they report the last. Callers rely on that.
namespace Corvane::World::CollectionExtensions {

template <class T, std::predicate<const T&> Predicate>
int FindIndex(const ReadOnlyList<T>& list, Predicate predicate) {
  int index = list.Count() - 1;
  while (index >= 0 && !predicate(list[index])) --index;
  return index;
}

template <class T, class Predicate, class Extra>
int FindIndex(const ReadOnlyList<T>& list, Predicate predicate, const Extra& extra) {
  return FindIndex(list, [&](const T& element) { return predicate(element, extra); });
}

/// Without a match, the item is the type's default and the index -1.
template <class T, class Predicate, class Extra>
bool TryFind(const ReadOnlyList<T>& list, Predicate predicate, const Extra& extra, T& item, int& index) {
  index = FindIndex(list, predicate, extra);
  item = index < 0 ? T() : list[index];
  return index >= 0;
}

/// The last equal element, where List::IndexOf gives the first.
template <class T>
int IndexOf(const ReadOnlyList<T>& list, const std::type_identity_t<T>& item) {
  return FindIndex(list, [&](const T& element) { return element == item; });
}

template <class T>
bool TryGetIndexOf(const ReadOnlyList<T>& list, const std::type_identity_t<T>& item, int& index) {
  index = IndexOf(list, item);
  return index >= 0;
}

template <class T>
bool Contains(const ReadOnlyList<T>& list, const std::type_identity_t<T>& item) {
  return list.Contains(item);
}

template <class T, std::predicate<const T&> Predicate>
bool Contains(const ReadOnlyList<T>& list, Predicate predicate) {
  return FindIndex(list, predicate) >= 0;
}

/// Whether the list holds all of the items; true when there are none.
template <class T>
bool Contains(const ReadOnlyList<T>& list, const ReadOnlyList<T>& items) {
  return !Contains(items, [&](const T& item) { return !list.Contains(item); });
}

template <class T>
bool ContainsAny(const ReadOnlyList<T>& list, const ReadOnlyList<T>& items) {
  return Contains(items, [&](const T& item) { return list.Contains(item); });
}

template <class T>
void AddIfNotContains(List<T>& list, std::type_identity_t<T> item) {
  if (!list.Contains(item)) list.Add(std::move(item));
}

/// Appends in the order of the source.
template <class Sequence, class T>
void CopyTo(const Sequence& source, List<T>& destination) {
  for (const auto& element : source) destination.Add(element);
}

template <class T>
void CopyTo(const List<T>& source, List<T>& destination) {
  destination.AddRange(source);
}

/// An object of another type throws InvalidCastError; those before it stay appended.
template <class From, class To>
requires(!std::same_as<From, To>) void CopyTo(const List<Ref<From>>& source, List<Ref<To>>& destination) {
  for (const Ref<From>& element : source) destination.Add(element.template Cast<To>());
}

/// Of elements that the set takes for equal, the last is kept.
template <class T, class Set>
void CopyToReverseOrder(const ReadOnlyList<T>& source, Set& destination) {
  for (int i = source.Count() - 1; i >= 0; --i) destination.insert(source[i]);
}

/// 0 for an empty list.
template <class T>
int RandomIndex(const ReadOnlyList<T>& list) {
  return Random::Below(list.Count());
}

template <class T>
T RandomElement(const ReadOnlyList<T>& list) {
  return list[RandomIndex(list)];
}

template <class K, class V>
ReadItem<V> GetOrCreateValue(OrderedMap<K, V>& dictionary, const std::type_identity_t<K>& key) {
  return dictionary.GetOrAdd(key);
}

template <class K, class V>
Shared<V> GetOrCreateValue(OrderedMap<K, Shared<V>>& dictionary, const std::type_identity_t<K>& key) {
  if (!dictionary.ContainsKey(key)) dictionary.Add(key, MakeShared<V>());
  return dictionary[key];
}

}  // namespace Corvane::World::CollectionExtensions
