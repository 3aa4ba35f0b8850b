#pragma once

#include <doctest/doctest.h>

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Enum.h"
#include "engine/core/Text.h"

/// A test on a fresh engine with the virtual clock, at 2026-01-01 12:00 UTC. An error or exception in the log fails
/// it, unless it is taken by ExpectError or TakeErrors. The machine has 4 GB, a network, and an empty persistent
/// folder, which outlasts a Frame::Reset inside the test.
#define TEST(sentence) TEST_CASE_FIXTURE(::Testing::FreshEngine, sentence)

namespace Testing {

class FreshEngine {
 public:
  FreshEngine();
  ~FreshEngine();

 private:
  std::string _persistentFolder;
};

/// Runs frames of 1/60 s.
void Step(int frames = 1);
/// Runs frames until so much time has passed.
void Wait(double seconds);

/// Fails unless exactly one error with this in its text has been logged and not yet taken.
void ExpectError(std::string_view text);
/// The errors logged since the last call.
std::vector<std::string> TakeErrors();

}  // namespace Testing

template <>
struct doctest::StringMaker<Engine::Text> {
  static String convert(const Engine::Text& text) { return text ? text->c_str() : "(absent)"; }
};

template <>
struct doctest::StringMaker<std::string_view> {
  static String convert(std::string_view text) { return std::string(text).c_str(); }
};

template <>
struct doctest::StringMaker<std::string> : StringMaker<std::string_view> {};

template <>
struct doctest::StringMaker<const char*> {
  static String convert(const char* text) { return text ? text : "(absent)"; }
};

template <Engine::NamedEnum E>
struct doctest::StringMaker<E> {
  static String convert(E value) { return Engine::ToString(value).c_str(); }
};
