/*
 * Reads and writes a small type, Toy, and single values as JSON, and checks the exact text, the
 * values that come back and the byte offset of each error. Strict reading throws at the first
 * fault; reading damaged text gathers the faults and keeps what it can. The date tests set the
 * clock or time zone first, since local times are written with its offset.
 */
#include <cstdlib>
#include <ctime>

#include "engine/core/Clock.h"
#include "engine/json/Json.h"
#include "engine/json/JsonValue.h"
#include "tests/support/Test.h"

namespace JsonTest {

using namespace Engine;

ENUM(Shape, Round, Square);

struct Toy {
  Text Name;
  int Count = 1;
  Shape Form = Shape::Round;
  OrderedMap<int64_t, float> Prices;
  Shared<Toy> Inner;

  // The one list of keys serves reading and writing, and its order is the order in which they are
  // written.
  template <class Json>
  void Members(Json& json) {
    json("n", Name)("c", Count)("f", Form)("p", Prices)("i", Inner);
  }
};

std::string Repeated(std::string_view text, int times) {
  std::string result;
  while (times-- > 0) result += text;
  return result;
}

// Gives the offset of the JsonError, or nothing if the text is read; other exceptions pass
// through.
template <class T>
std::optional<size_t> PlaceOfError(std::string_view text) {
  // A copy of the exact size, so that the sanitizer sees a read past the end.
  const std::vector<char> bytes(text.begin(), text.end());
  try {
    FromJson<T>({bytes.data(), bytes.size()});
    return std::nullopt;
  } catch (const JsonError& error) {
    return error.GetOffset();
  }
}

TEST("Keys are taken in any order, byte for byte, and the last of two wins whole") {
  const Toy toy = FromJson<Toy>(R"( { "i": {"c": 7}, "p": {"1": 1}, "N": "other", "c": 2, "x": [{"c": 9}, "]}\"", null],
                                      "n": "ball", "\u0063": 8, "c": 3, "p": {"2": 2}, "i": {"n": "pea"} } )");
  CHECK(ToJson(toy) ==
        R"({"n":"ball","c":3,"f":"Round","p":{"2":2},"i":{"n":"pea","c":1,"f":"Round","p":{},"i":null}})");
}

TEST("Enumerations are read by name or number, and 64-bit keys keep all digits and their order") {
  CHECK(FromJson<Shape>(R"("Square")") == Shape::Square);
  CHECK(FromJson<Shape>("1") == Shape::Square);
  // A value without a name is written as its number in quotes, which can be read again.
  CHECK(ToJson(FromJson<Shape>(ToJson(Shape(7)))) == R"("7")");

  const char* prices = R"({"9223372036854775807":0.99,"-9223372036854775808":2})";
  CHECK(FromJson<OrderedMap<int64_t, float>>(prices)[INT64_MAX] == 0.99f);
  CHECK(ToJson(FromJson<OrderedMap<int64_t, float>>(prices)) == prices);
}

TEST("Whole numbers have no fraction, and every number that is written can be read") {
  // JSON has no NaN or infinity: NaN becomes 0 and infinity the largest finite float.
  CHECK(ToJson(List<float>{3, -100000, 0.1f, 1e-7f, NAN, INFINITY}) == "[3,-100000,0.1,1e-07,0,3.4028235e+38]");
  CHECK(ToJson(List<double>{-0.0, 16.25, -0.0001, 1.5e-6, 1e-7, 1e15, 1.2345678901234567e20, 1e21, -1.5e300, NAN}) ==
        "[0,16.25,-0.0001,0.0000015,1e-7,1000000000000000,123456789012345670000,1e+21,-1.5e+300,0]");
  CHECK(FromJson<float>(ToJson(-INFINITY)) == std::numeric_limits<float>::lowest());
  CHECK(ToJson(TimeSpan::FromSeconds(1.5)) == "15000000");
  CHECK(FromJson<TimeSpan>("9223372036854775807") == TimeSpan::MaxValue());
}

TEST("Text and bytes come back whatever they hold") {
  const std::string text = std::string("\"\\/\n\t\x01é🧸") + '\0';
  CHECK(ToJson(text) == R"("\"\\/\n\t\u0001é🧸\u0000")");
  CHECK(FromJson<std::string>(ToJson(text)) == text);
  // The first two surrogates make one character; the last lacks its partner and becomes U+FFFD.
  CHECK(FromJson<std::string>(R"("\u00e9\ud83e\uddf8\ud83e")") == "é🧸\uFFFD");

  for (const auto& [bytes, json] : {std::pair{List<uint8_t>(), R"("")"},
                                    {{0xFF}, R"("/w==")"},
                                    {{0xFB, 0xF0}, R"("+/A=")"},
                                    {{'t', 'o', 'y', 0}, R"("dG95AA==")"}}) {
    CHECK(ToJson(bytes) == json);
    CHECK(FromJson<List<uint8_t>>(json).Items() == bytes.Items());
  }
  // The error names the start of the string, not the bad character within it.
  CHECK(PlaceOfError<List<uint8_t>>(R"("d*95")") == 0);
}

TEST("A date keeps its kind as text and as a number") {
  Clock::UseVirtual(DateTime(2026, 1, 1), 1.0 / 60, TimeSpan::FromHours(-3.5));
  constexpr int64_t noon = 639'028'656'000'000'000;
  // The binary form holds the kind in the top two bits: 1 << 62 for UTC, the sign bit for local. A
  // local time is stored as its UTC instant, here 3.5 hours or 126,000,000,000 ticks later.
  const struct {
    DateTime Time;
    const char* Json;
    int64_t Number;
  } cases[] = {
      {DateTime(), R"("0001-01-01T00:00:00")", 0},
      {DateTime(noon + 5'000'000, DateTimeKind::Utc), R"("2026-01-01T12:00:00.5000000Z")",
       noon + 5'000'000 + (1L << 62)},
      {DateTime(noon, DateTimeKind::Local), R"("2026-01-01T12:00:00-03:30")", noon + 126'000'000'000 + INT64_MIN},
  };
  for (const auto& [time, json, number] : cases) {
    CHECK(ToJson(time) == json);
    CHECK(ToJson(FromJson<DateTime>(json)) == json);
    CHECK(time.ToBinary() == number);
    CHECK(ToJson(DateTime::FromBinary(number)) == json);
  }

  CHECK(ToJson(FromJson<DateTime>(R"("2026-01-01T12:00:00+02:00")")) == R"("2026-01-01T06:30:00-03:30")");
  for (const char* wrong : {R"("2026-02-30T12:00:00")", R"("2026-01-01T12:00:00.5Z")", R"("2026-01-01")", "0"}) {
    CHECK(PlaceOfError<DateTime>(wrong) == 0);
  }
}

/// The machine's clock in a zone of the test's choice.
class RealClockInZone {
 public:
  explicit RealClockInZone(const char* rule) {
    Clock::UseReal();
    Use(rule);
  }
  ~RealClockInZone() { Use(_before); }

 private:
  static void Use(const Text& rule) {
    rule ? setenv("TZ", rule->c_str(), 1) : unsetenv("TZ");
    tzset();
  }

  // Initialised before the constructor's body runs, so it holds the zone from before the change.
  // Null means that TZ wasn't set and is unset again.
  const Text _before = std::getenv("TZ");
};

TEST("A local date keeps its instant in the hour that comes twice when the clocks go back") {
  // In these rules a positive number lies west of Greenwich, so "AAA-1" is an hour ahead of UTC.
  // On the last Sunday of October 02:30 comes twice there, first at +02:00, then at +01:00, and
  // only the offset tells the two apart.
  const char* east = "AAA-1BBB,M3.5.0,M10.5.0/3";
  const char* west = "AAA5BBB,M3.2.0,M11.1.0";
  const struct {
    const char* Zone;
    const char* Local;
    const char* Utc;
  } cases[] = {
      {east, R"("2026-10-25T02:30:00+02:00")", R"("2026-10-25T00:30:00Z")"},
      {east, R"("2026-10-25T02:30:00+01:00")", R"("2026-10-25T01:30:00Z")"},
      {west, R"("2026-11-01T01:30:00-04:00")", R"("2026-11-01T05:30:00Z")"},
      {west, R"("2026-11-01T01:30:00-05:00")", R"("2026-11-01T06:30:00Z")"},
  };
  for (const auto& [zone, local, utc] : cases) {
    const RealClockInZone clock(zone);
    const auto time = FromJson<DateTime>(local);
    CHECK(ToJson(time) == local);
    CHECK(ToJson(DateTime::FromBinary(time.ToBinary())) == local);
    CHECK(ToJson(time.ToUniversalTime()) == utc);
    CHECK(ToJson(FromJson<DateTime>(utc).ToLocalTime()) == local);
  }
}

TEST("A wrong document fails at the byte that is wrong") {
  // A value of the wrong kind or range is named by its first byte, a key by its opening quote, and
  // a break in the grammar by the byte that doesn't fit, even under an unknown key such as "x".
  const std::pair<const char*, size_t> cases[] = {
      {"", 0},
      {"[]", 0},
      {R"({"c":"3"})", 5},
      {R"({"c":1.5})", 5},
      {R"({"c":2147483648})", 5},
      {R"({"c":null})", 5},
      {R"({"n":3})", 5},
      {R"({"f":"Flat"})", 5},
      {R"({"p":{"one":1}})", 6},
      {R"({"p":{"1":1e99}})", 10},
      {R"({"i":[]})", 5},
      {R"({"x":[1}})", 7},
      {R"({"c":1 "n":"a"})", 7},
      {R"({"c":1,})", 7},
      {R"({/**/})", 1},
      {"{}{}", 2},
  };
  for (const auto& [text, place] : cases) {
    CAPTURE(std::string(text));
    CHECK(PlaceOfError<Toy>(text) == place);
  }
}

TEST("A document fails wherever it is cut off") {
  const std::string_view whole = R"({"n":"a\u00e9\"","x":[true,{"y":-1.5e3},null],"f":"Square","p":{"5":0.5},"i":{}})";
  REQUIRE(!PlaceOfError<Toy>(whole));
  for (size_t length = 0; length < whole.size(); ++length) {
    // A prefix that is read without error gives SIZE_MAX and so fails the check; an offset equal
    // to the length means the end came too early.
    CHECK(PlaceOfError<Toy>(whole.substr(0, length)).value_or(SIZE_MAX) <= length);
  }
}

TEST("What can still be read of a damaged text is read, and the rest is named") {
  const struct {
    const char* Text;
    const char* Read;  // the members that aren't as new
    // A value that can't be used is skipped whole and its member stays as new, while its
    // neighbours are still read. Unknown keys, which strict reading passes over, are named here.
    // In "2x" the 2 is kept and only the x is a fault.
    std::vector<size_t> Places;
  } cases[] = {
      {R"({"n":"a","c":"3","f":"Square"})", R"({"n":"a","f":"Square"})", {13}},
      {R"({"n":"a","f":{"c":[1,"}"]},"c":3})", R"({"n":"a","c":3})", {13}},
      {R"({"p":{"1":1,"2":true,"x":3,"4":4},"c":3})", R"({"c":3,"p":{"1":1,"4":4}})", {16, 21}},
      {R"({"i":{"c":null,"n":"pea"},"c":3})", R"({"c":3,"i":{"n":"pea"}})", {10}},
      {R"({"i":7,"N":"a","c":3})", R"({"c":3})", {5, 11}},
      {R"({"c":fa1se,"n":"a"})", R"({"n":"a"})", {5}},
      {R"({"i":{"c":2x,"n":"pea"},"c":3})", R"({"c":3,"i":{"n":"pea","c":2}})", {11}},
      {R"({"c":3,"i":{"c":2,"n":"pe)", R"({"c":3,"i":{"c":2}})", {25}},
  };
  for (const auto& [text, read, places] : cases) {
    CAPTURE(std::string(text));
    std::vector<JsonError> faults;
    CHECK(ToJson(FromDamagedJson<Toy>(text, faults)) == ToJson(FromJson<Toy>(read)));
    std::vector<size_t> found;
    for (const JsonError& fault : faults) found.push_back(fault.GetOffset());
    CHECK(found == places);
  }

  std::vector<JsonError> faults;
  CHECK(FromDamagedJson<List<int>>(R"([1,"2",{"3":[3]},4)", faults).Items() == std::vector{1, 4});
  // With nothing to keep at the outermost level, damaged reading throws as well.
  CHECK_THROWS_AS(FromDamagedJson<Toy>("[]", faults), JsonError);
}

TEST("Each of many faults is named by its line, and none costs the time of all that lies before it") {
  const int count = 20'000;
  std::vector<JsonError> faults;
  const std::clock_t start = std::clock();
  // Every line holds one unknown key, about 2 MB in all. Counting lines from the start for each
  // fault would pass over some 20 billion bytes.
  FromDamagedJson<Toy>("{" + Repeated("\"x\":\"" + std::string(100, '-') + "\",\n", count) + "\"c\":true}", faults);
  CHECK((std::clock() - start) / CLOCKS_PER_SEC < 5);
  REQUIRE(faults.size() == count + 1);
  CHECK(std::string(faults[7].what()).find("(line 8)") != std::string::npos);
  CHECK(std::string(faults[count].what()).find("(line 20001)") != std::string::npos);
}

TEST("Endless nesting is skipped under an unknown key, and an error anywhere else") {
  const std::string deep = Repeated(R"([{"i":)", 50'000) + "0" + Repeated("}]", 50'000);
  CHECK(FromJson<Toy>(R"({"x":)" + deep + R"(,"c":5})").Count == 5);

  // Each level takes 5 bytes, so the error is at the first brace beyond the permitted depth. The
  // unknown key below has no such limit and fails only where the text ends.
  CHECK(PlaceOfError<Toy>(Repeated(R"({"i":)", 100'000)) == 5 * MaxJsonDepth);
  CHECK(PlaceOfError<Toy>(R"({"x":)" + Repeated("[", 100'000)) == 100'005);
  CHECK_THROWS_AS(JsonValue::Parse(deep), JsonError);

  const Shared<Toy> circle = MakeShared<Toy>();
  circle->Inner = circle;
  CHECK_THROWS_AS(ToJson(circle), JsonError);
  // Until the circle is broken, the toy holds itself.
  circle->Inner = nullptr;
}

TEST("Authored text may have comments and trailing commas") {
  const char* text = "{ // a toy\n \"n\": \"//\", /* \"c\": 2, */ \"x\": [1,], }";
  CHECK(JsonValue::Parse(text).ToText() == R"({"n":"//","x":[1]})");
  CHECK(FromJson<Toy>(text, JsonSyntax::Authored).Name == "//");
}

}  // namespace JsonTest
