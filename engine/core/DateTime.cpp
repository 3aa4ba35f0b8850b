#include "engine/core/DateTime.h"

#include <algorithm>
#include <chrono>

namespace Engine {

namespace {

constexpr std::chrono::sys_days FirstCalendarDay = std::chrono::year(1) / 1 / 1;

std::chrono::year_month_day CalendarDayOf(DateTime time) {
  return FirstCalendarDay + std::chrono::days(time.GetTicks() / TimeSpan::TicksPerDay);
}

}  // namespace

TimeSpan TimeSpan::operator+(TimeSpan other) const {
  int64_t sum = 0;
  if (__builtin_add_overflow(_ticks, other._ticks, &sum)) return other._ticks < 0 ? MinValue() : MaxValue();
  return TimeSpan(sum);
}

TimeSpan TimeSpan::operator-(TimeSpan other) const {
  int64_t difference = 0;
  if (__builtin_sub_overflow(_ticks, other._ticks, &difference)) return other._ticks < 0 ? MaxValue() : MinValue();
  return TimeSpan(difference);
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateTimeKind kind) : _kind(kind) {
  const std::chrono::sys_days date = std::chrono::year(year) / month / day;
  *this += TimeSpan::FromDays(static_cast<double>((date - FirstCalendarDay).count()));
  *this += TimeSpan::FromHours(hour) + TimeSpan::FromMinutes(minute) + TimeSpan::FromSeconds(second);
}

DateTime DateTime::FromUnixMilliseconds(int64_t milliseconds) {
  constexpr int64_t limit = MaxTicks / TimeSpan::TicksPerMillisecond;
  return UnixEpoch() + TimeSpan(std::clamp(milliseconds, -limit, limit) * TimeSpan::TicksPerMillisecond);
}

int64_t DateTime::ToUnixMilliseconds() const {
  return _ticks / TimeSpan::TicksPerMillisecond - UnixEpoch()._ticks / TimeSpan::TicksPerMillisecond;
}

int DateTime::GetYear() const { return static_cast<int>(CalendarDayOf(*this).year()); }

int DateTime::GetMonth() const { return static_cast<unsigned>(CalendarDayOf(*this).month()); }

int DateTime::GetDay() const { return static_cast<unsigned>(CalendarDayOf(*this).day()); }

}  // namespace Engine
