/*
 * Does the arithmetic of times that stops at the ends, and turns dates into calendar parts, binary
 * numbers and text and back. Local readings made from a UTC instant go through
 * LocalTimeOfUtcTicks, which also notes the correction that GetLocalOffset needs to find the same
 * instant again. Offsets come from Clock, so the virtual clock decides them too. Text must fit a
 * pattern before its digits are read, because the digit reader checks nothing.
 */
#include "engine/core/DateTime.h"

#include <algorithm>
#include <chrono>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"

namespace Engine {

namespace {

constexpr std::chrono::sys_days FirstCalendarDay = std::chrono::year(1) / 1 / 1;

// Ticks of a DateTime are never negative, so the division rounds down to the day.
std::chrono::year_month_day CalendarDayOf(DateTime time) {
  return FirstCalendarDay + std::chrono::days(time.GetTicks() / TimeSpan::TicksPerDay);
}

// The kind takes the top two bits. Local is 2, which sets the sign bit, so a stored local time is
// a negative number.
constexpr int BinaryDateKindShift = 62;
constexpr int64_t BinaryDateTicksRange = int64_t{1} << BinaryDateKindShift;

// Whether the text has a digit wherever the pattern has a 0, and the pattern's own character elsewhere.
bool FitsDatePattern(std::string_view text, std::string_view pattern) {
  // Given both ends, equal compares the lengths too, so text that is too short or too long doesn't
  // fit.
  return std::equal(text.begin(), text.end(), pattern.begin(), pattern.end(), [](char character, char wanted) {
    return wanted == '0' ? character >= '0' && character <= '9' : character == wanted;
  });
}

int DateDigitsAt(std::string_view text, size_t start, size_t count) {
  int number = 0;
  for (const char digit : text.substr(start, count)) number = number * 10 + (digit - '0');
  return number;
}

std::optional<DateTime> ParseWholeSeconds(std::string_view text) {
  if (!FitsDatePattern(text, "0000-00-00T00:00:00")) return std::nullopt;

  const int year = DateDigitsAt(text, 0, 4);
  const int month = DateDigitsAt(text, 5, 2);
  const int day = DateDigitsAt(text, 8, 2);
  const int hour = DateDigitsAt(text, 11, 2);
  const int minute = DateDigitsAt(text, 14, 2);
  const int second = DateDigitsAt(text, 17, 2);

  // Year 0 is refused separately because chrono accepts it. ok() knows the length of each month,
  // so February 29 passes in leap years only.
  const bool exists = year > 0 && (std::chrono::year(year) / month / day).ok();
  if (!exists || hour > 23 || minute > 59 || second > 59) return std::nullopt;
  return DateTime(year, month, day, hour, minute, second);
}

std::optional<TimeSpan> ParseLocalOffset(std::string_view text) {
  if (!FitsDatePattern(text, "+00:00") && !FitsDatePattern(text, "-00:00")) return std::nullopt;

  const int hours = DateDigitsAt(text, 1, 2);
  const int minutes = DateDigitsAt(text, 4, 2);
  if (hours > 23 || minutes > 59) return std::nullopt;
  // The sign applies to the minutes as well: "-05:30" is -330 minutes.
  return TimeSpan::FromMinutes((text[0] == '-' ? -1 : 1) * (hours * 60 + minutes));
}

}  // namespace

TimeSpan TimeSpan::operator+(TimeSpan other) const {
  int64_t sum = 0;
  // A sum overflows only if both have the same sign, so the sign of one tells which end was
  // passed.
  if (__builtin_add_overflow(_ticks, other._ticks, &sum)) return other._ticks < 0 ? MinValue() : MaxValue();
  return TimeSpan(sum);
}

TimeSpan TimeSpan::operator-(TimeSpan other) const {
  int64_t difference = 0;
  // Here the signs differ: taking away a negative span can only pass the upper end. Negating
  // MinValue therefore gives MaxValue.
  if (__builtin_sub_overflow(_ticks, other._ticks, &difference)) return other._ticks < 0 ? MaxValue() : MinValue();
  return TimeSpan(difference);
}

// The kind is set first, since each += builds a new value from the ticks and kind so far.
DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateTimeKind kind) : _kind(kind) {
  const std::chrono::sys_days date = std::chrono::year(year) / month / day;
  *this += TimeSpan::FromDays(static_cast<double>((date - FirstCalendarDay).count()));
  *this += TimeSpan::FromHours(hour) + TimeSpan::FromMinutes(minute) + TimeSpan::FromSeconds(second);
}

DateTime DateTime::FromUnixMilliseconds(int64_t milliseconds) {
  constexpr int64_t limit = MaxTicks / TimeSpan::TicksPerMillisecond;
  // Clamped before the multiplication, which could overflow. The limit is the length of the whole
  // calendar, so no date is lost.
  return UnixEpoch() + TimeSpan(std::clamp(milliseconds, -limit, limit) * TimeSpan::TicksPerMillisecond);
}

int64_t DateTime::ToUnixMilliseconds() const {
  // Dividing each side on its own rounds down before 1970 too: half a millisecond before the epoch
  // gives -1, not 0.
  return _ticks / TimeSpan::TicksPerMillisecond - UnixEpoch()._ticks / TimeSpan::TicksPerMillisecond;
}

DateTime DateTime::LocalTimeOfUtcTicks(int64_t ticks) {
  // The offset is asked for at an instant clamped to the calendar, but added to the raw ticks, so
  // a UTC shortly before year 1 still gives the right local hour.
  const TimeSpan offset = Clock::GetLocalOffset(DateTime(ticks, DateTimeKind::Utc));
  DateTime local(ticks + offset.GetTicks(), DateTimeKind::Local);
  // The correction is still 0 during this call. If clocks go back from +2 to +1 hours at 01:00
  // UTC, 00:30 UTC reads 02:30, for which GetLocalOffset suggests +1; so 3600 is kept.
  local._offsetCorrection = static_cast<int>((offset - local.GetLocalOffset()).GetTotalSeconds());
  return local;
}

// The clock tells offsets by UTC; a first guess comes near enough to the instant to ask for the right one.
TimeSpan DateTime::GetLocalOffset() const {
  return Clock::GetLocalOffset(*this - Clock::GetLocalOffset(*this)) + TimeSpan::FromSeconds(_offsetCorrection);
}

DateTime DateTime::ToLocalTime() const { return _kind == DateTimeKind::Local ? *this : LocalTimeOfUtcTicks(_ticks); }

DateTime DateTime::ToUniversalTime() const {
  if (_kind == DateTimeKind::Utc) return *this;
  return DateTime(_ticks - GetLocalOffset().GetTicks(), DateTimeKind::Utc);
}

int64_t DateTime::ToBinary() const {
  // Subtracted as plain ticks, because a DateTime would stop at 0. The mask below wraps a negative
  // result, and FromBinary unwraps it.
  const int64_t ticks = _kind == DateTimeKind::Local ? _ticks - GetLocalOffset().GetTicks() : _ticks;
  return (ticks & (BinaryDateTicksRange - 1)) | static_cast<int64_t>(_kind) << BinaryDateKindShift;
}

std::optional<DateTime> DateTime::FromBinary(int64_t number) {
  const int64_t ticks = number & (BinaryDateTicksRange - 1);
  const bool isLocal = number < 0;

  // East of Greenwich the first local hours of the calendar have negative UTC ticks, which wrap around.
  if (isLocal && ticks > BinaryDateTicksRange - TimeSpan::TicksPerDay) {
    return LocalTimeOfUtcTicks(ticks - BinaryDateTicksRange);
  }
  // West of Greenwich the last local hours have UTC ticks past the end of the calendar, hence the
  // extra day for local times.
  if (ticks > MaxTicks + (isLocal ? TimeSpan::TicksPerDay : 0)) return std::nullopt;
  if (isLocal) return LocalTimeOfUtcTicks(ticks);
  // The number isn't negative here, so the shift leaves 0 or 1, Unspecified or Utc.
  return DateTime(ticks, static_cast<DateTimeKind>(number >> BinaryDateKindShift));
}

std::string DateTime::ToString() const {
  std::string text = Format("{0:D4}-{1:D2}-{2:D2}T{3:D2}:{4:D2}:{5:D2}", GetYear(), GetMonth(), GetDay(), GetHour(),
                            GetMinute(), GetSecond());
  if (const int64_t fraction = _ticks % TimeSpan::TicksPerSecond; fraction != 0) text += Format(".{0:D7}", fraction);

  if (_kind == DateTimeKind::Utc) text += 'Z';
  if (_kind == DateTimeKind::Local) {
    const int64_t minutes = GetLocalOffset().GetTicks() / TimeSpan::TicksPerMinute;
    // The sign is written once and the parts are taken from the absolute value: -330 minutes gives
    // "-05:30".
    text += Format("{0}{1:D2}:{2:D2}", minutes < 0 ? '-' : '+', std::abs(minutes) / 60, std::abs(minutes) % 60);
  }
  return text;
}

std::optional<DateTime> DateTime::Parse(std::string_view text, int fractionDigits) {
  constexpr size_t wholeSecondsLength = 19;
  // Text shorter than 19 characters fails here, which keeps the remove_prefix below in range.
  const std::optional<DateTime> wholeSeconds = ParseWholeSeconds(text.substr(0, wholeSecondsLength));
  if (!wholeSeconds) return std::nullopt;
  text.remove_prefix(wholeSecondsLength);

  int64_t ticks = wholeSeconds->_ticks;
  if (text.starts_with('.')) {
    std::string fraction(text.substr(1, fractionDigits));
    // The pattern has exactly fractionDigits zeros, so a shorter fraction is refused as well.
    if (!FitsDatePattern(fraction, std::string(fractionDigits, '0'))) return std::nullopt;
    text.remove_prefix(1 + fractionDigits);
    // Seven digits count ticks. With three fraction digits, "250" becomes "2500000", a quarter of
    // a second.
    fraction.resize(7, '0');
    ticks += DateDigitsAt(fraction, 0, 7);
  }

  if (text.empty()) return DateTime(ticks);
  if (text == "Z") return DateTime(ticks, DateTimeKind::Utc);

  const std::optional<TimeSpan> offset = ParseLocalOffset(text);
  if (!offset) return std::nullopt;
  // Less its offset, the reading is UTC: 12:00 at +02:00 is 10:00. The offset in the text isn't
  // kept.
  return LocalTimeOfUtcTicks(ticks - offset->GetTicks());
}

int DateTime::GetYear() const { return static_cast<int>(CalendarDayOf(*this).year()); }

int DateTime::GetMonth() const { return static_cast<unsigned>(CalendarDayOf(*this).month()); }

int DateTime::GetDay() const { return static_cast<unsigned>(CalendarDayOf(*this).day()); }

}  // namespace Engine
