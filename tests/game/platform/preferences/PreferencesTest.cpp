/*
 * Checks how typed values become texts on the phone and how they are read back, for Preferences
 * and for the engine's own store. Values are written through one object and read through another,
 * so that they have to pass through the phone. The rest covers what happens to texts that don't
 * fit: a single value falls back to the caller's default, while a damaged collection loads as
 * empty.
 */
#include "game/platform/preferences/Preferences.h"

#include "engine/core/Clock.h"
#include "game/platform/preferences/ExtendedEnginePreferences.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace Corvane::Enterprise {

using namespace Testing;

TEST("Preferences reach the phone as texts at once, and come back from it") {
  // The zone is two hours ahead of UTC, so that a local time and a UTC time can't be mistaken for
  // each other.
  Clock::UseVirtual(DateTime(2026, 1, 1), 1.0 / 60, TimeSpan::FromHours(2));
  DateTime utc(2024, 1, 1, 0, 0, 0, DateTimeKind::Utc);
  Preferences first("toys");
  // Drops what building the object told, so that the check below sees the writes alone.
  TakeTold();

  first.Set("flag", true);
  first.Set("count", -3);
  first.Set("name", "Ball");
  first.Set("utc", utc);
  first.Set("span", TimeSpan::FromSeconds(2));
  // Removing a key that doesn't exist is still passed on to the phone.
  first.Remove("never set");
  // Times are counted in ticks of 100 ns, so two seconds are 20000000. The UTC time is
  // 638396640000000000 ticks plus 2^62, which marks it as UTC.
  CHECK(TakeTold() ==
        "Preferences.set(toys, flag, True)\nPreferences.set(toys, count, -3)\nPreferences.set(toys, name, Ball)\n"
        "Preferences.set(toys, utc, 5250082658427387904)\nPreferences.set(toys, span, 20000000)\n"
        "Preferences.remove(toys, never set)");
  // The mark differs for a local time, which is why this one comes back with its offset of +02:00
  // and not as UTC.
  first.Set("local", utc.ToLocalTime());

  Preferences second("toys");
  CHECK(second.GetBool("flag", false));
  CHECK(second.GetInt("count", 0) == -3);
  CHECK(second.GetString("name", nullptr) == "Ball");
  CHECK(second.GetDateTime("utc", {}).ToString() == "2024-01-01T00:00:00Z");
  CHECK(second.GetDateTime("local", {}).ToString() == "2024-01-01T02:00:00+02:00");
  CHECK(second.GetDateTime("name", utc).ToString() == utc.ToString());
  CHECK(second.GetTimespan("span", {}) == TimeSpan::FromSeconds(2));
  CHECK_FALSE(Preferences("others").HasKey("flag"));

  // The refused null leaves the stored "Ball" as it was.
  CHECK_THROWS_AS(second.Set("name", Text()), ArgumentNullError);
  CHECK_THROWS_AS(second.GetInt(nullptr, 0), ArgumentNullError);
  CHECK(second.GetString("name", nullptr) == "Ball");

  second.Clear();
  CHECK_FALSE(second.HasKey("flag"));
  CHECK_FALSE(Preferences("toys").HasKey("flag"));
}

TEST("A stored text that isn't of the wanted type reads as the default") {
  // The default given to the number reads; no row holds it, so a 77 can only mean that the text
  // was refused.
  constexpr int none = 77;
  struct Case {
    const char* Stored;
    std::optional<bool> AsBool;
    int AsInt;
    int64_t AsLong;
  };
  // Whole numbers may have blanks and one sign. Long also takes grouping commas and a fraction of
  // zeros, which int refuses: "1,000" is 1000 as long but the default as int. 2147483648 is one
  // too many for int, and 9223372036854775808 one too many for long.
  const Case cases[] = {
      {"TRUE", true, none, none},
      {" false ", false, none, none},
      {"1", {}, 1, 1},
      {" +12 ", {}, 12, 12},
      {"1,000", {}, none, 1000},
      {"-5.00", {}, none, -5},
      {"5.01", {}, none, none},
      {",5", {}, none, none},
      {"2147483648", {}, none, 2147483648},
      {"9223372036854775808", {}, none, none},
      {"+-1", {}, none, none},
      {"12a", {}, none, none},
      {"", {}, none, none},
  };

  Preferences preferences("toys");
  for (const Case& row : cases) {
    CAPTURE(std::string_view(row.Stored));
    preferences.Set("key", row.Stored);
    // Asked with both defaults, since with one alone a refused text could look like a value that
    // was read.
    CHECK(preferences.GetBool("key", true) == row.AsBool.value_or(true));
    CHECK(preferences.GetBool("key", false) == row.AsBool.value_or(false));
    CHECK(preferences.GetInt("key", none) == row.AsInt);
    CHECK(preferences.GetLong("key", none) == row.AsLong);
  }
}

TEST("A collection that is no object of texts loads empty") {
  // The number beside "a" spoils the whole collection, so even the good text "a" isn't loaded.
  for (const char* stored : {"[]", "null", R"({"a":"1","b":2})", R"({"a":"1")", static_cast<const char*>(nullptr)}) {
    Native::Phone::Get().ProvideClass(Native::Phone::PreferencesClass).Define("loadPreferences", [=](Text) {
      return Text(stored);
    });
    CHECK_FALSE(Preferences("toys").HasKey("a"));
  }
}

TEST("The engine's store keeps flags as integers, local times as UTC, and reads only plain long numbers") {
  Clock::UseVirtual(DateTime(2026, 1, 1), 1.0 / 60, TimeSpan::FromHours(2));
  ExtendedEnginePreferences preferences;
  preferences.Set("flag", true);
  preferences.Set("time", DateTime(2024, 1, 1, 2, 0, 0, DateTimeKind::Local));
  preferences.Set("grouped", "1,000");

  CHECK(preferences.GetInt("flag", 0) == 1);
  CHECK(preferences.GetDateTime("time", {}).ToString() == "2024-01-01T00:00:00Z");
  // Preferences would read this text as 1000; here the comma makes it unreadable and the default 7
  // comes back.
  CHECK(preferences.GetLong("grouped", 7) == 7);
  CHECK(preferences.GetString("missing", nullptr).IsNull());
}

}  // namespace Corvane::Enterprise
