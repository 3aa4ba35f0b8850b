/*
 * Tries the elements of the menu by themselves, without a canvas or a view. A test makes an
 * element, drives it through Invoke or a setter, and compares the state it keeps with what its
 * callback was told. The last test does the same for the tracker of contexts, where ownership
 * matters instead.
 */
#include "game/devmenu/framework/DeveloperMenu.h"
#include "tests/support/Test.h"

namespace Testing::DeveloperMenuElements {

using namespace Corvane;
using namespace Corvane::DeveloperMenu;

FLAGS_ENUM(Topping, None, Cheese = 1, Olives = 2, Both = 3);

TEST("A slider widens its range for its first value, and later keeps within it") {
  float told = 0;
  DeveloperMenuFloatSlider slider(
      "Speed", 150, 0, 100, 1, SliderCallbackMode::OnChange, [&](float value) { told = value; }, 1, 1);
  CHECK(slider.MaxValue == 150);
  // A setter clamps in silence, so told is still 0. Invoke, further down, clamps the stored value
  // to 150 too but hands the callback the 180 it was given.
  slider.SetValue(170);
  CHECK(slider.Value == 150);
  CHECK(told == 0);
  slider.Invoke(180);
  CHECK(slider.Value == 150);
  CHECK(told == 180);
  // Limits in the wrong order aren't swapped: 15 ends up at 30, the lower limit.
  slider.SetRange(30, 10);
  slider.SetValue(15);
  CHECK(slider.Value == 30);
  CHECK(DeveloperMenuIntSlider("Count", 5, 10, 20, SliderCallbackMode::OnChange, nullptr, 1, 1).MinValue == 5);
}

TEST("A dropdown begins with an option that there is") {
  for (const auto& [index, expected] : {std::pair{7, 2}, {-1, 0}, {1, 1}}) {
    CHECK(DeveloperMenuDropdown("Group", index, {"A", "B", "C"}, nullptr).GetSelectedOptionIndex() == expected);
  }
  CHECK(DeveloperMenuDropdown("Group", 3, {}, nullptr).GetSelectedOptionIndex() == 0);
}

TEST("An option of several flags is switched as a whole") {
  // An option that shares a flag with the state is taken out whole, otherwise it is added: 1 with
  // 2 gives 3, 3 without 1 gives 2, 1 without 3 gives 0. None clears everything.
  const struct {
    Topping Before, Chosen, After;
  } cases[] = {
      {Topping::Cheese, Topping::Olives, Topping::Both},
      {Topping::Both, Topping::Cheese, Topping::Olives},
      {Topping::Cheese, Topping::Both, Topping::None},
      {Topping::Both, Topping::None, Topping::None},
  };
  for (const auto& [before, chosen, after] : cases) {
    Topping told = before;
    DeveloperMenuDropdownEnumFlags flags("Toppings", before, [&](EnumValue state) { told = state.As<Topping>(); });
    flags.Invoke(chosen);
    CHECK(told == after);
    CHECK(flags.IsSelected(after));
  }
}

TEST("A check list remembers the order of choosing, and a list drops one row") {
  DeveloperMenuCheckListString checks("Days", {"Mo", "Tu", "We"}, {2, 0}, nullptr);
  // Unticking 2 leaves {0}, and ticking 1 puts it behind: {0, 1}.
  checks.Invoke(2, "We");
  checks.Invoke(1, "Tu");
  CHECK(checks.SelectedIndexes.Count() == 2);
  CHECK(checks.SelectedIndexes[1] == 1);

  const List<Text> rows{"a", "b", "c"};
  std::string told;
  DeveloperMenuList list("Rows", rows, [&](int index, const Text& row) { told += std::to_string(index) + *row; });
  list.Invoke(1, "b");
  // An index outside the list is still told but removes nothing.
  list.Invoke(5, "x");
  CHECK(told == "1b5x");
  CHECK(list.GetList().Count() == 2);
  CHECK(list.GetList()[1] == "c");
  CHECK(rows.Count() == 3);
}

TEST("The menu's contexts last as long as somebody else holds them") {
  ActiveContextTracker contexts;
  auto first = MakeShared<DeveloperMenuFooter>("first");
  const auto second = MakeShared<DeveloperMenuFooter>("second");
  contexts.Register("page", first);
  CHECK(contexts.Find("page") == first);
  // The tracker's own reference must not keep the footer alive.
  first = nullptr;
  CHECK(!contexts.Find("page"));
  contexts.Register("page", second);
  contexts.Unregister("other");
  CHECK(contexts.Find("page") == second);
}

}  // namespace Testing::DeveloperMenuElements
