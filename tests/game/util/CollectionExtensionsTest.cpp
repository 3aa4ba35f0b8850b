/*
 * Checks the search, copy and map helpers on small lists, with most attention to their edges:
 * repeated values, empty and null lists, a list copied into itself and a copy that fails halfway.
 */
#include <set>

#include "game/util/CollectionExtensions.h"
#include "tests/support/Test.h"

namespace Corvane::World::CollectionExtensionsTest {

using namespace CollectionExtensions;

TEST("Searches report the last match") {
  const List<int> numbers{3, 5, 3, 8};
  const auto isBelow = [](int number, int limit) { return number < limit; };
  CHECK(IndexOf(numbers, 3) == 2);
  // The numbers below 6 are at 0, 1 and 2, and the last of these is reported.
  CHECK(FindIndex(numbers, isBelow, 6) == 2);

  int item = 0;
  int index = 0;
  CHECK((TryFind(numbers, isBelow, 9, item, index) && item == 8 && index == 3));
  // A miss overwrites both outputs, so the 8 and 3 of the call before are gone.
  CHECK((!TryFind(numbers, isBelow, 1, item, index) && item == 0 && index == -1));
  CHECK((TryGetIndexOf(numbers, 5, index) && index == 1));
  CHECK_THROWS_AS(IndexOf(List<int>(nullptr), 3), NullReferenceError);
}

TEST("A list holds all of no items, but not any of them") {
  const List<int> numbers{3, 5};
  CHECK((Contains(numbers, List<int>()) && !ContainsAny(numbers, List<int>())));
  CHECK((!Contains(numbers, List<int>{3, 4}) && ContainsAny(numbers, List<int>{3, 4})));
  CHECK((Contains(numbers, List<int>{5, 3}) && Contains(numbers, 5)));
}

TEST("Copying appends in order; into a set, the last of equal elements is kept") {
  List<int> numbers{11};
  CopyTo(std::set{25, 12}, numbers);
  // Source and target are one list, which must double once and not keep reading what it appends.
  CopyTo(numbers, numbers);
  AddIfNotContains(numbers, 12);
  AddIfNotContains(numbers, 13);
  CHECK(numbers.Items() == std::vector{11, 12, 25, 11, 12, 25, 13});

  const auto byTens = [](int a, int b) { return a / 10 < b / 10; };
  std::set<int, decltype(byTens)> tens;
  // Walking from the back, 13 goes in first, and 12 and 11 are then refused as its equals.
  CopyToReverseOrder(numbers, tens);
  CHECK(std::vector(tens.begin(), tens.end()) == std::vector{13, 25});
}

TEST("Copying objects stops at the first of another type") {
  struct Ball : Object {};
  struct Kite : Object {};
  const List<Ref<Object>> toys{new Ball, new Kite, new Ball};
  List<Ref<Ball>> balls;
  CHECK_THROWS_AS(CopyTo(toys, balls), InvalidCastError);
  CHECK(balls.Count() == 1);
  for (const Ref<Object>& toy : toys) toy->Retire();
}

TEST("A created value is the one that stays in the map") {
  OrderedMap<std::string, Shared<int>> counts;
  // Counts through the returned pointer; were the new value not stored, the next call would give
  // 0.
  ++*GetOrCreateValue(counts, "taps");
  CHECK(*GetOrCreateValue(counts, "taps") == 1);

  OrderedMap<std::string, List<int>> lists;
  GetOrCreateValue(lists, "taps").Add(7);
  CHECK(RandomElement(lists["taps"]) == 7);
  // The missing key is created with an empty list, which has no element to pick.
  CHECK_THROWS_AS(RandomElement(GetOrCreateValue(lists, "drags")), OutOfRangeError);
}

}  // namespace Corvane::World::CollectionExtensionsTest
