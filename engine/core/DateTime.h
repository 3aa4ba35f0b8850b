#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

/// A length of time in ticks of 100 ns; it may be negative. Results that 64 bits can't hold stop at the ends.
class TimeSpan {
 public:
  static constexpr int64_t TicksPerMillisecond = 10'000;
  static constexpr int64_t TicksPerSecond = 1000 * TicksPerMillisecond;
  static constexpr int64_t TicksPerMinute = 60 * TicksPerSecond;
  static constexpr int64_t TicksPerHour = 60 * TicksPerMinute;
  static constexpr int64_t TicksPerDay = 24 * TicksPerHour;

  constexpr TimeSpan() = default;
  constexpr explicit TimeSpan(int64_t ticks) : _ticks(ticks) {}

  static constexpr TimeSpan Zero() { return TimeSpan(); }
  static constexpr TimeSpan MinValue() { return TimeSpan(INT64_MIN); }
  static constexpr TimeSpan MaxValue() { return TimeSpan(INT64_MAX); }

  static constexpr TimeSpan FromMilliseconds(double milliseconds) {
    return Nearest(milliseconds * TicksPerMillisecond);
  }
  static constexpr TimeSpan FromSeconds(double seconds) { return Nearest(seconds * TicksPerSecond); }
  static constexpr TimeSpan FromMinutes(double minutes) { return Nearest(minutes * TicksPerMinute); }
  static constexpr TimeSpan FromHours(double hours) { return Nearest(hours * TicksPerHour); }
  static constexpr TimeSpan FromDays(double days) { return Nearest(days * TicksPerDay); }

  constexpr int64_t GetTicks() const { return _ticks; }

  /// The parts as a clock shows them, each with the sign of the whole.
  int GetDays() const { return static_cast<int>(_ticks / TicksPerDay); }
  int GetHours() const { return static_cast<int>(_ticks / TicksPerHour % 24); }
  int GetMinutes() const { return static_cast<int>(_ticks / TicksPerMinute % 60); }
  int GetSeconds() const { return static_cast<int>(_ticks / TicksPerSecond % 60); }
  int GetMilliseconds() const { return static_cast<int>(_ticks / TicksPerMillisecond % 1000); }

  double GetTotalHours() const { return static_cast<double>(_ticks) / TicksPerHour; }
  double GetTotalSeconds() const { return static_cast<double>(_ticks) / TicksPerSecond; }
  double GetTotalMilliseconds() const { return static_cast<double>(_ticks) / TicksPerMillisecond; }

  TimeSpan operator+(TimeSpan other) const;
  TimeSpan operator-(TimeSpan other) const;
  TimeSpan operator-() const { return Zero() - *this; }
  TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
  TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }
  constexpr auto operator<=>(const TimeSpan&) const = default;

 private:
  static constexpr TimeSpan Nearest(double ticks) {
    if (ticks != ticks) return Zero();
    if (ticks >= 0x1p63) return MaxValue();
    if (ticks <= -0x1p63) return MinValue();
    return TimeSpan(static_cast<int64_t>(ticks < 0 ? ticks - 0.5 : ticks + 0.5));
  }

  int64_t _ticks = 0;
};

enum class DateTimeKind { Unspecified, Utc, Local };

/// A reading of a clock: ticks of 100 ns since the start of year 1, and which clock it was. Comparisons and
/// differences look at the ticks alone. Results before year 1 or after year 9999 stop there.
class DateTime {
 public:
  static constexpr int64_t MaxTicks = 3'652'059 * TimeSpan::TicksPerDay - 1;

  constexpr DateTime() = default;
  constexpr explicit DateTime(int64_t ticks, DateTimeKind kind = DateTimeKind::Unspecified)
      : _ticks(ticks < 0 ? 0 : (ticks > MaxTicks ? MaxTicks : ticks)), _kind(kind) {}

  /// Months and days count from 1.
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
           DateTimeKind kind = DateTimeKind::Unspecified);

  static constexpr DateTime MinValue() { return DateTime(); }
  static constexpr DateTime MaxValue() { return DateTime(MaxTicks); }
  static constexpr DateTime UnixEpoch() { return DateTime(719'162 * TimeSpan::TicksPerDay, DateTimeKind::Utc); }

  static DateTime FromUnixMilliseconds(int64_t milliseconds);

  /// Takes the ticks as UTC, whatever the kind.
  int64_t ToUnixMilliseconds() const;

  /// The same instant on the other clock. A time of unspecified kind is taken to be on the one that it comes from.
  DateTime ToLocalTime() const;
  DateTime ToUniversalTime() const;

  /// The ticks in the low 62 bits and the kind above them. A local time is stored as its UTC instant.
  int64_t ToBinary() const;
  /// None for a number outside the calendar.
  static std::optional<DateTime> FromBinary(int64_t number);

  /// "2026-01-01T12:00:00", then seven digits of fraction if there is one, then "Z" for UTC or the local offset.
  std::string ToString() const;
  /// Reads exactly that form. A time with an offset becomes the same instant in this device's local time.
  static std::optional<DateTime> Parse(std::string_view text, int fractionDigits = 7);

  constexpr int64_t GetTicks() const { return _ticks; }
  constexpr DateTimeKind GetKind() const { return _kind; }

  int GetYear() const;
  int GetMonth() const;
  int GetDay() const;
  int GetHour() const { return GetTimeOfDay().GetHours(); }
  int GetMinute() const { return GetTimeOfDay().GetMinutes(); }
  int GetSecond() const { return GetTimeOfDay().GetSeconds(); }

  /// The midnight at which this day began.
  DateTime GetDate() const { return *this - GetTimeOfDay(); }
  TimeSpan GetTimeOfDay() const { return TimeSpan(_ticks % TimeSpan::TicksPerDay); }

  DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }
  DateTime AddMinutes(double minutes) const { return *this + TimeSpan::FromMinutes(minutes); }
  DateTime AddHours(double hours) const { return *this + TimeSpan::FromHours(hours); }
  DateTime AddDays(double days) const { return *this + TimeSpan::FromDays(days); }

  DateTime operator+(TimeSpan span) const { return DateTime((TimeSpan(_ticks) + span).GetTicks(), _kind); }
  DateTime operator-(TimeSpan span) const { return *this + -span; }
  TimeSpan operator-(DateTime other) const { return TimeSpan(_ticks - other._ticks); }
  DateTime& operator+=(TimeSpan span) { return *this = *this + span; }
  DateTime& operator-=(TimeSpan span) { return *this = *this - span; }

  constexpr bool operator==(const DateTime& other) const { return _ticks == other._ticks; }
  constexpr auto operator<=>(const DateTime& other) const { return _ticks <=> other._ticks; }

 private:
  /// Takes ticks that may lie just outside the calendar, as the UTC of its first and last local hours does.
  static DateTime LocalTimeOfUtcTicks(int64_t ticks);
  /// Of the local clock from UTC, at this reading.
  TimeSpan GetLocalOffset() const;

  int64_t _ticks = 0;
  DateTimeKind _kind = DateTimeKind::Unspecified;
  // When the clocks go back, an hour comes twice, and the ticks can't tell which one is meant. These seconds are what
  // the offset that they suggest is wrong by. Arithmetic forgets them.
  int _offsetCorrection = 0;
};

}  // namespace Engine
