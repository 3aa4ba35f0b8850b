/*
 * Covers the basic value types: handles, lists, maps, events, text formatting and enumerations.
 * Most of the tests change or destroy something while it is being read, looped over or called.
 * They build up a string or a sum, so that one comparison shows both what ran and in which order.
 */
#include "engine/core/Event.h"
#include "engine/core/Format.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Ref.h"
#include "engine/core/Shared.h"
#include "tests/support/Test.h"

namespace ValuesTest {

using namespace Engine;
using namespace Testing;

// Snow has no number of its own and follows Rain as 5; 2 and 3 stay without a name.
ENUM(Weather, Sun, Rain = 4, Snow, Unknown = -1);
FLAGS_ENUM(Sides, None = 0, Left = 1 << 0, Right = 0x2, Top = 4, Across = Left | Right);

struct Thing : Object {
  void Hear(int value) { Heard += value; }
  int Heard = 0;
};

TEST("Reading what is absent, gone or past the end is an error") {
  CHECK_THROWS_AS(*Text(), NullReferenceError);
  CHECK_THROWS_AS(*Shared<int>(), NullReferenceError);
  CHECK_THROWS_AS(List<int>(nullptr).Count(), NullReferenceError);
  CHECK_THROWS_AS((List<int>{1, 2}[2]), OutOfRangeError);
  CHECK_THROWS_AS(List<bool>().Last(), OutOfRangeError);
  CHECK_THROWS_AS((OrderedMap<Text, int>()["ball"]), KeyNotFoundError);
  // A text that is absent is not the same as an empty one.
  CHECK(Text() != Text(""));

  Ref<Thing> gone = new Thing;
  Ref<Object> same = gone;
  gone->Retire();
  Step();
  // The new object may be given the memory of the old one, and the old handle must not take it for
  // its own.
  Ref<Thing> successor = new Thing;
  CHECK_THROWS_AS(gone->Hear(1), NullReferenceError);
  CHECK((same == nullptr && same == gone && gone != successor));
  successor->Retire();
}

TEST("A copy of a list or a map is the same one, also while it is empty; a clone is another") {
  List<int> list;
  // The copy is made while the list is empty, so even an empty list needs storage that both
  // handles share.
  List<int> same = list;
  List<int> other = list.Clone();
  same.Add(1);
  CHECK(list.Count() == 1);
  CHECK(other.IsEmpty());

  OrderedMap<int, int> map;
  OrderedMap<int, int> sameMap = map;
  sameMap.Set(1, 2);
  map.Clone().Clear();
  CHECK(map[1] == 2);
}

TEST("A loop survives a body that empties or replaces its list") {
  List<std::string> list = {"a", "b", "c"};
  std::string seen;
  for (std::string item : list) {
    seen += item;
    // Assigning gives the variable another list, and the loop goes on over the one it began with:
    // a, b and c are all seen. Clear below empties the very list that is looped over, so that loop
    // ends after d.
    list = {};
  }
  list = {"d", "e"};
  for (std::string item : list) {
    seen += item;
    list.Clear();
  }
  CHECK(seen == "abcd");
}

TEST("A map keeps the order of insertion through growth, replacement and removal") {
  OrderedMap<int, int> map;
  // The keys are multiples of 1024 and have the same low ten bits, which is hard on a table that
  // picks its slots by low bits.
  for (int key = 100; key > 0; --key) map.Add(key * 1024, key);
  for (int key = 1; key <= 100; key += 2) CHECK(map.Remove(key * 1024));
  // Setting a key that is there replaces the value but keeps its place at the front.
  map.Set(100 * 1024, 100);
  CHECK_THROWS_AS(map.Add(2048, 0), ArgumentError);

  int expected = 100;
  for (auto& [key, value] : map) {
    // The odd keys were removed, so 100, 98 and so on down to 2 remain, and the neighbour below
    // each of them is missing.
    CHECK((value == expected && map[key] == expected && !map.ContainsKey(key - 1024)));
    expected -= 2;
  }
  CHECK(expected == 0);
}

TEST("Handlers may subscribe, unsubscribe and destroy the event while it is raised") {
  auto event = std::make_unique<Event<int>>();
  std::string calls;
  Connection first, second, late;
  first = event->Add([&](int) {
    first.Disconnect();
    second.Disconnect();
    late = event->Add([&](int) { calls += "late "; });
    event.reset();
    // The handler has disconnected itself and destroyed the event by now but still uses what it
    // captured, so a running handler must be kept until it returns.
    calls += "first ";
  });
  second = event->Add([&](int) { calls += "second "; });
  Connection third = event->Add([&](int) { calls += "third"; });

  event->Raise(1);
  // The second was disconnected before its turn and the late one was added during the raise, so
  // neither is called. The third is, though the event is gone.
  CHECK(calls == "first third");
}

TEST("A subscription ends with its owner or when it is replaced, and a handler's error goes to the raiser") {
  Event<int> event;
  auto* thing = new Thing;
  Connection connection = event.Add(thing, &Thing::Hear);
  // The new subscription replaces the old one, so raising 1 adds 1 and not 2.
  connection = event.Add(thing, &Thing::Hear);
  event.Raise(1);
  thing->Retire();
  event.Raise(10);
  CHECK(thing->Heard == 1);

  // The handler is called with 0 at once, which it lets pass; only the raise with 1 makes it
  // throw.
  connection = event.AddAndCall(0, [](int value) {
    if (value > 0) throw ArgumentError();
  });
  CHECK_THROWS_AS(event.Raise(1), ArgumentError);
}

struct Session : SharedObject {
  struct Part {
    Weak<Session> Owner;
  };

  // The part gets a weak handle to a session that is still being constructed, and it must work
  // already. Story is declared before Owned because it is used through that handle here.
  explicit Session(std::string& story) : Story(story), Owned(MakeShared<Part>(this)) { Owned->Owner->Story += "made "; }
  ~Session() { Story += "gone"; }
  void End() {
    OnEnding.Raise();
    // OnEnding may have dropped the last handle to the session, so whoever called End must keep it
    // alive until this line is done.
    Story += "ended ";
  }

  std::string& Story;
  Shared<Part> Owned;
  Event<> OnEnding;
};

TEST("An object lives until its own call returns, and what points back at it keeps nothing") {
  for (std::string_view caller : {"holder", "owned", "event"}) {
    CAPTURE(caller);
    std::string story;
    Event<> event;
    auto session = MakeShared<Session>(story);
    const Weak<Session> weak = session->Owned->Owner;
    // Ending the session drops its only strong handle, in the middle of its own call.
    session->OnEnding.Add([&] { session = nullptr; }).Keep();
    event.Add(&*session, &Session::End).Keep();

    if (caller == "holder") session->End();
    if (caller == "owned") weak->End();
    event.Raise();
    // The session is gone by now, whoever ended it, and its subscription must have gone with it: a
    // second "ended" would show in the story.
    event.Raise();
    CHECK(story == "made ended gone");
    CHECK_THROWS_AS(weak->End(), NullReferenceError);
  }
}

TEST("All handlers hear what was raised, whatever the first does to it") {
  Event<std::string> event;
  std::string state = "on", heard;
  Connection first = event.Add([&](const std::string& now) {
    // The inner raise changes the very string that the outer one was given. The second handler
    // hears "off" from the inner raise first, and must then still hear "on" from the outer one.
    if (now == "on") event.Raise(state = "off");
  });
  Connection second = event.Add([&](const std::string& now) { heard += now + " "; });
  event.Raise(state);
  CHECK(heard == "off on ");
}

TEST("A handle that was read out of a collection stays what it was") {
  List<Shared<int>> list = {MakeShared<int>(1), MakeShared<int>(2)};
  const Shared<int>& first = list[0];
  // The 2 moves up into the first place, but the handle that was read before still has to give 1.
  list.RemoveAt(0);
  CHECK(*first == 1);
  for (const Shared<int>& item : list) {
    while (list.Count() < 50) list.Add(MakeShared<int>(2));
    CHECK(*item == 2);
  }

  OrderedMap<int, Shared<int>> map = {{1, first}};
  for (const auto& [key, value] : map) {
    // Clearing the map takes the entry away from under the loop, yet its key and value must stay
    // readable until the body ends.
    map.Clear();
    CHECK(*value == key);
  }
}

TEST("A list is walked backwards while items leave it") {
  List<int> list = {1, 2, 3, 4, 5};
  std::string seen;
  for (int item : list.Backwards()) {
    seen += std::to_string(item);
    if (item == 5) list.Remove(5);
    // The 6 lands behind the place the loop has reached and is not visited. Removing 5 skips
    // nothing, and clearing at 2 ends the loop before 1.
    if (item == 4) list.Add(6);
    if (item == 2) list.Clear();
  }
  CHECK(seen == "5432");
}

TEST("A read-only list shows what its owner does, and lives on without it") {
  struct Point {
    int X;
  };
  auto owned = MakeShared<List<Point>>(List<Point>{{1}, {2}});
  const ReadOnlyList<Point> seen = *owned;
  static_assert(std::is_const_v<std::remove_reference_t<decltype(seen[0])>>);
  owned->First().X = 5;
  owned->Add({3});
  List<Point> copy = seen.Clone();
  copy.Clear();
  owned = nullptr;
  int sum = 0;
  for (const Point& point : seen) sum += point.X;
  // The changed 5, the 2 and the added 3 make 10, read after the owner has let go and a clone was
  // cleared.
  CHECK(sum == 10);
}

template <class T>
concept CanBeViewed = requires(T text) {
  std::forward<T>(text).OrEmpty();
};
// A temporary text would be gone at the end of the statement, and a view of it would dangle.
static_assert(CanBeViewed<Text&> && !CanBeViewed<Text>);

TEST("Messages are filled the same everywhere") {
  // Doubled braces stand for single ones, and an absent text fills in as nothing, which leaves
  // "{}".
  CHECK(Format("{1} of {0}, {{{2}}}", 3, "two", Text()) == "two of 3, {}");
  CHECK(Format("{0} {1} {2} {3}", 0.1f, 2.0, true, INT64_MAX) == "0.1 2 True 9223372036854775807");
  // 2.5 without decimals becomes 3, so a half is rounded up here and not to the even 2.
  CHECK(Format("{0:F2} {1:F0} {2:N0} {3:D3} {4:X2}", 3.14159, 2.5, -1234567, 7, 10) == "3.14 3 -1,234,567 007 0A");
  // -0.01 rounds to zero and loses its minus sign.
  CHECK(Format("{0:00}:{1:0.##} {2:F1}", 5, 0.5, -0.01) == "05:0.5 0.0");
  CHECK_THROWS_AS(Format("{1}", 1), ArgumentError);
  CHECK_THROWS_AS(Format("{0", 1), ArgumentError);
}

TEST("Enumerations go to their names and back, and an unknown number survives") {
  CHECK(Format("{0} {1} {2}", Weather::Snow, Weather::Unknown, Weather(2)) == "Snow Unknown 2");
  CHECK(ParseEnum<Weather>("Snow") == Weather(5));
  CHECK(ParseEnum<Weather>("2") == Weather(2));
  CHECK(!ParseEnum<Weather>("Sun, Rain"));
  CHECK(ToString(Sides::Left | Sides::Top) == "Left, Top");
  // Across is Left and Right, 3, and Top adds 4. A list of names is accepted for flags but refused
  // for Weather above.
  CHECK(ParseEnum<Sides>("Across, Top") == Sides(7));
}

}  // namespace ValuesTest
