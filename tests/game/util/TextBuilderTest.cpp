/*
 * Checks how numbers and parameters reach a label, and that a buffer's capacity is a firm limit.
 */
#include "game/util/TextBuilder.h"

#include "engine/ui/Label.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"

namespace TextBuilderTest {

using namespace Testing;
using namespace Corvane;
using namespace Corvane::World;

TEST("Numbers are grouped, and every placeholder of a parameter is filled") {
  const Ref<Label> label = Build(R"({"components": [{"is": "Label"}]})")->GetComponent<Label>();
  TextBuilder builder;
  // The smallest number has no positive counterpart in 64 bits, so its sign can't simply be
  // turned, and -999 must get no comma after the minus.
  const std::pair<int64_t, const char*> numbers[] = {
      {0, "0"}, {-999, "-999"}, {-1234, "-1,234"}, {100000, "100,000"}, {INT64_MIN, "-9,223,372,036,854,775,808"}};
  for (const auto& [number, text] : numbers) {
    builder.FormatAndFlushNumberToRichText(label, number);
    CHECK(label->GetText() == text);
  }

  // {3} has no parameter and {x} no number, so both stay as they are.
  builder.SetStringToFormat("{2}{2}{0} {3} {x} {1}/{0}").SetParam(0, 1000000, ".").SetParam(1, 1000, "");
  builder.SetParam(2, "").Flush(label);
  CHECK(label->GetText() == "1.000.000 {3} {x} 1000/1.000.000");
}

TEST("What doesn't fit a buffer throws, and leaves it as it was") {
  // Four of the six places get used: "bcd" would need 7, "1,000" would need 9, and "12,345" in
  // place of "{0}" would need 7.
  CharBuffer buffer(6), value(8);
  buffer.AppendString("a{0}");
  value.AppendNumber(12345, ",");
  CHECK_THROWS_AS(buffer.AppendString("bcd"), OutOfRangeError);
  CHECK_THROWS_AS(buffer.AppendNumber(1000, ","), OutOfRangeError);
  CHECK_THROWS_AS(buffer.InjectParameter(0, value), OutOfRangeError);
  CHECK(buffer.GetCharacters() == "a{0}");
}

}  // namespace TextBuilderTest
