#pragma once

// How a row of a table becomes the type of an analytics event. README.md tells how rows are written.

#include <span>
#include <utility>

#include "game/platform/events/BigQueryEventBuilder.h"

namespace Corvane::Enterprise {

/// An analytics event: a small value that is filled and then posted.
class IBqEvent {
 public:
  /// Sends one line at each call.
  virtual void Post() const = 0;

 protected:
  enum class Sending {
    OnDemand,  // only while the remote configuration lists the group
    Always,
    Immediate,  // always, and the phone is told not to hold it back
  };

  ~IBqEvent() = default;

  static BigQueryEventBuilder Begin(const char* groupId, const char* eventId, Sending sending) {
    return BigQueryEventBuilder::Create(groupId, eventId, sending != Sending::OnDemand, sending == Sending::Immediate);
  }
};

/// The text that stands for a member of an enumeration. Throws OutOfRangeError for a number that is no member.
const char* ChooseEventText(std::span<const char* const> values, int member);

}  // namespace Corvane::Enterprise

/// `BQ_EVENT(SceneExit, "scene", "exit", Always, Res(TimeSinceSceneEnterMs), P1(MapId));`
#define BQ_EVENT(Name, ...)        \
  struct Name final : IBqEvent {   \
    BQ_MEMBERS(Name, __VA_ARGS__); \
  }

/// What BQ_EVENT puts into an event, for one that has enumerations of its own, or another base.
#define BQ_MEMBERS(Name, groupId, eventId, sending, ...)                                                           \
  BQ_EACH(BQ_FIELD, __VA_ARGS__)                                                                                   \
  static Name Create(BQ_AFTER_COMMA(BQ_EACH(BQ_PARAMETER, __VA_ARGS__))) {                                         \
    Name event;                                                                                                    \
    BQ_EACH(BQ_ASSIGNMENT, __VA_ARGS__)                                                                            \
    return event;                                                                                                  \
  }                                                                                                                \
  void Post() const override { Begin(groupId, eventId, Sending::sending) BQ_EACH(BQ_FILLING, __VA_ARGS__).Add(); } \
  static_assert(true)

// The slots. Each gives: the field, its type, the type of its setter's `value`, what is kept of that, and the builder's
// operation.
#define BQ_SLOT_Res(Field) BQ_PLAIN(Field, int64_t, SetElapsedTime)
#define BQ_SLOT_P1(Field) BQ_PLAIN(Field, Text, SetP1)
#define BQ_SLOT_P2(Field) BQ_PLAIN(Field, Text, SetP2)
#define BQ_SLOT_P3(Field) BQ_PLAIN(Field, int64_t, SetP3)
#define BQ_SLOT_P4(Field) BQ_PLAIN(Field, int64_t, SetP4)
#define BQ_SLOT_P5(Field) BQ_PLAIN(Field, Text, SetP5)
#define BQ_SLOT_P1Choice(Field) BQ_CHOICE(Field, SetP1)
#define BQ_SLOT_P2Choice(Field) BQ_CHOICE(Field, SetP2)
#define BQ_SLOT_P5Choice(Field) BQ_CHOICE(Field, SetP5)
#define BQ_SLOT_Data(Record) BQ_PLAIN(Record, Shared<struct Record>, SetCustomData)
#define BQ_SLOT_DataIn(Space, Record) BQ_PLAIN(Record, Shared<Space::Record>, SetCustomData)
#define BQ_SLOT_DataText(Field) BQ_PLAIN(Field, Text, SetCustomData)

#define BQ_PLAIN(Field, Type, Fill) Field, Type, Type, std::move(value), Fill
#define BQ_CHOICE(Field, Fill) Field, Text, Field##Enum, ChooseEventText(Field##Values, static_cast<int>(value)), Fill

// What a slot adds to its event.
#define BQ_FIELD(Field, Type, Given, kept, Fill) \
  Type Field{};                                  \
  void Set##Field(Given value) { Field = kept; }
#define BQ_PARAMETER(Field, Type, Given, kept, Fill) , Given given##Field
#define BQ_ASSIGNMENT(Field, Type, Given, kept, Fill) event.Set##Field(std::move(given##Field));
#define BQ_FILLING(Field, Type, Given, kept, Fill) .Fill(Field)

// Applies one of those to each of the up to seven slots of a line.
#define BQ_EACH(Piece, ...) __VA_OPT__(BQ_EACH_1(Piece, __VA_ARGS__))
#define BQ_EACH_1(Piece, slot, ...) BQ_APPLY(Piece, BQ_SLOT_##slot) __VA_OPT__(BQ_EACH_2(Piece, __VA_ARGS__))
#define BQ_EACH_2(Piece, slot, ...) BQ_APPLY(Piece, BQ_SLOT_##slot) __VA_OPT__(BQ_EACH_3(Piece, __VA_ARGS__))
#define BQ_EACH_3(Piece, slot, ...) BQ_APPLY(Piece, BQ_SLOT_##slot) __VA_OPT__(BQ_EACH_4(Piece, __VA_ARGS__))
#define BQ_EACH_4(Piece, slot, ...) BQ_APPLY(Piece, BQ_SLOT_##slot) __VA_OPT__(BQ_EACH_5(Piece, __VA_ARGS__))
#define BQ_EACH_5(Piece, slot, ...) BQ_APPLY(Piece, BQ_SLOT_##slot) __VA_OPT__(BQ_EACH_6(Piece, __VA_ARGS__))
#define BQ_EACH_6(Piece, slot, ...) BQ_APPLY(Piece, BQ_SLOT_##slot) __VA_OPT__(BQ_EACH_7(Piece, __VA_ARGS__))
#define BQ_EACH_7(Piece, slot) BQ_APPLY(Piece, BQ_SLOT_##slot)
#define BQ_APPLY(Piece, ...) Piece(__VA_ARGS__)
#define BQ_AFTER_COMMA(...) BQ_WITHOUT_FIRST(__VA_ARGS__)
#define BQ_WITHOUT_FIRST(first, ...) __VA_ARGS__
