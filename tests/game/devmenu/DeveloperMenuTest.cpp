/*
 * Drives the shipped menu by touch and key and compares what it shows, logs and reports. A test
 * gives a Page a function that fills it, Menu puts that page on a canvas, and taps go through the
 * UI camera to controls found by their path. The callbacks of the controls write into local
 * variables of the test. Changes made in code are given a Step before the screen is touched again.
 * The timer is tried alone, without a menu.
 */
#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/device/EnginePreferences.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/lists/ScrollView.h"
#include "game/devmenu/framework/DeveloperMenuComponent.h"
#include "game/devmenu/framework/FloatingText.h"
#include "tests/engine/ui/UiStage.h"

namespace Testing::DeveloperMenuView {

using namespace Corvane;
using namespace Corvane::DeveloperMenu;

FLAGS_ENUM(Wheel, None, Front = 1, Rear = 2, All = 3);

/// Is built by whatever a test gives it.
class Page : public DeveloperMenuPage {
 public:
  Page(std::string name, std::function<void(Page&)> build)
      : DeveloperMenuPage(std::move(name)), _build(std::move(build)) {}

  using DeveloperMenuPage::AddButton;
  using DeveloperMenuPage::AddButtonGroup;
  using DeveloperMenuPage::AddDropdown;
  using DeveloperMenuPage::AddElement;
  using DeveloperMenuPage::AddFloatSlider;
  using DeveloperMenuPage::AddHeader;
  using DeveloperMenuPage::AddIntSlider;
  using DeveloperMenuPage::AddLabel;
  using DeveloperMenuPage::AddList;
  using DeveloperMenuPage::AddPage;
  using DeveloperMenuPage::AddToggle;

  // Read from a public field, so a test can close a page before it is opened or while it is
  // showing.
  bool CanBuild() const override { return IsPossible; }
  bool IsPossible = true;

 private:
  void Build() override { _build(*this); }

  std::function<void(Page&)> _build;
};

/// The menu as it is shipped, on a screen of 1000 by 600.
struct Menu {
  explicit Menu(const Shared<Page>& root) {
    BuildCanvas("");
    View =
        Instantiate(Assets::Load<Template>("screens/developer-menu/menu"))->RequireComponent<DeveloperMenuComponent>();
    // Subscribed before Initialize, so that the messages of the first opening are caught as well.
    // The lambda holds this, so a Menu must stay where it was made.
    View->OnMessageLogged.Add([this](const std::string& line) { Log += line + "\n"; }).Keep();
    View->Initialize(root);
    View->OpenActiveOrRoot();
    Step(2);
  }

  // Empties the log as it returns it, so the next check sees only what was logged since.
  std::string TakeLog() { return std::exchange(Log, ""); }

  Ref<DeveloperMenuComponent> View;
  std::string Log;
};

/// On its middle.
void TapOn(std::string_view path) {
  // Corners 0 and 2 lie opposite each other, so half their sum is the middle: (0, 0) and (100, 40)
  // give (50, 20).
  const auto corners = Named<RectTransform>(path)->GetWorldCorners();
  const Ref<Camera> camera = Named<Camera>("UiCamera");
  Tap(camera->WorldToScreenPoint(Vector2((corners[0] + corners[2]) * 0.5f)));
}

std::string TextOf(std::string_view path) { return Named<Label>(path)->GetText(); }

TEST("One tap is one action, however often a control was shown") {
  int clicks = 0;
  std::string states;
  Shared<DeveloperMenuButton> button;
  Shared<DeveloperMenuToggleButton> toggle;
  Menu menu(MakeShared<Page>("Home", [&](Page& page) {
    button = page.AddButton("Go", [&] { ++clicks; });
    toggle = page.AddToggle("Light", false, [&](bool isOn) { states += isOn ? "on " : "off "; });
  }));
  // Refreshes both controls three times. If a refresh added its listener again, one tap would
  // count more than once. SetState reports nothing, which is why states holds just the "off " of
  // the tap.
  for (int i = 0; i < 3; ++i) {
    button->SetDirty();
    toggle->SetState(true);
    Step();
  }
  menu.TakeLog();
  TapOn("Content/Go");
  TapOn("Content/Light");
  CHECK(clicks == 1);
  CHECK(states == "off ");
  CHECK(menu.TakeLog() == "Button 'Go' clicked\nToggleButton 'Light' clicked, new value: 'False'\n");

  button->SetInteractable(false);
  Step();
  TapOn("Content/Go");
  CHECK(clicks == 1);
}

TEST("A button that opens a page ends with its own page, and back leads there again") {
  const auto garage = MakeShared<Page>("Garage", [](Page& page) { page.AddLabel("Cars", "3"); });
  const auto closed = MakeShared<Page>("Closed", [](Page&) {});
  closed->IsPossible = false;
  Menu menu(MakeShared<Page>("Home", [&](Page& page) {
    page.AddPage(garage);
    // Makes the page higher than the screen, so that there is a scroll position to remember and
    // the last button lies out of sight.
    for (int i = 0; i < 20; ++i) page.AddHeader("Line");
    page.AddPage(closed);
  }));
  const Ref<ScrollView> scroll = Named<ScrollView>("Scroll View");
  CHECK(scroll->GetNormalizedPosition().y == doctest::Approx(1));
  TapOn("Garage page");
  CHECK(TextOf("Header/Title") == "Garage");
  CHECK(TextOf("Cars label/Value") == "3");
  CHECK(menu.TakeLog().ends_with("Page 'Garage' opened\nSetVisible: True\nOpen page 'Garage'\n"));

  // The settings lead back to where they were opened.
  TapOn("Header/Settings");
  CHECK(TextOf("Header/Back/Title") == "Garage");
  TapOn("Header/Back");
  TapOn("Header/Back");
  CHECK(TextOf("Header/Title") == "Home");
  CHECK(!Named<RectTransform>("Header/Back")->GetOwner()->IsActive());

  // The position 0.25 must survive going to another page and back to the parent, where 1 is the
  // top and 0 the bottom.
  scroll->SetVerticalPosition(0.25f);
  menu.View->Open(garage);
  Step(2);
  menu.View->Open(garage->GetParent());
  Step(2);
  CHECK(scroll->GetNormalizedPosition().y == doctest::Approx(0.25));

  scroll->SetVerticalPosition(0);
  Step();
  TapOn("Closed page");
  CHECK(TextOf("Header/Title") == "Home");

  // A page that becomes impossible gives way.
  menu.View->Open(garage);
  // The page is open at this moment; one Step is enough for the menu to notice and go back to
  // Home.
  garage->IsPossible = false;
  Step();
  CHECK(TextOf("Header/Title") == "Home");
}

TEST("Sliders tell on release or on every change, rounded, and their buttons at once") {
  std::string told;
  const auto note = [&](float value) { told += Format("{0} ", value); };
  Menu menu(MakeShared<Page>("Home", [&](Page& page) {
    page.AddFloatSlider("Speed", 12.5f, 0, 100, 0, SliderCallbackMode::OnRelease, note, 1, 1);
    page.AddIntSlider("Count", 3, 0, 4, SliderCallbackMode::OnChange, note);
  }));
  // With a 0 as its fifth argument the slider rounds 12.5 to a whole number, here 12, and still
  // shows two decimals.
  CHECK(TextOf("Speed/Value") == "12.00");
  menu.TakeLog();

  const Ref<Camera> camera = Named<Camera>("UiCamera");
  const auto knob = Named<RectTransform>("Speed/Slider/Way/Knob");
  const int finger = Press(camera->WorldToScreenPoint(Vector2(knob->GetPosition())));
  Slide(finger, {100, 0}, 5);
  // Nothing may be told while the finger is down; the value comes with Lift.
  CHECK(told == "");
  Lift(finger);
  // The callback's text ends with a space that the log doesn't have, so its last character is cut
  // off.
  CHECK(menu.TakeLog() ==
        "FloatSlider 'Speed' changed to a value of '" + std::string(told, 0, told.size() - 1) + "'\n");

  told.clear();
  TapOn("Count/Plus");
  TapOn("Count/Plus");
  // The first tap goes from 3 to 4, the second stays at the limit and tells 4 again. The space
  // before the last 4 demands two reports, since "4 " alone doesn't end with " 4 ".
  CHECK(told.starts_with("4 "));
  CHECK(told.ends_with(" 4 "));
  CHECK(TextOf("Count/Value") == "4");
}

TEST("Rows are chosen, ticked and taken away") {
  std::string told;
  Menu menu(MakeShared<Page>("Home", [&](Page& page) {
    page.AddDropdown("Group", 1, {"a", "b", "c"},
                     [&](int index, const Text& row) { told += *row + Format("{0} ", index); });
    page.AddList("Rows", {"x", "y", "z"}, [&](int index, const Text& row) { told += *row + Format("{0} ", index); });
    page.AddElement(MakeShared<DeveloperMenuDropdownEnumFlags>(
        "Wheels", Wheel::All, [&](EnumValue wheels) { told += wheels.ToString() + " "; }));
    page.AddElement(MakeShared<DeveloperMenuCheckListString>("Days", List<Text>{"Mo", "Tu"}, List<int>{1},
                                                             [&](int, const Text& day) { told += day.ToString(); }));
  }));
  const auto isMarked = [](const std::string& row) { return Named<Image>(row + "/Icon")->GetColor().A == 1; };
  CHECK(isMarked("Group/Rows/b"));
  TapOn("Group/Rows/c");
  CHECK(!isMarked("Group/Rows/b"));
  CHECK(isMarked("Group/Rows/c"));

  menu.TakeLog();
  TapOn("Content/Rows/Rows/y");
  CHECK(menu.TakeLog() == "List 'Rows' deleted element 'y' with index '1'\n");
  // The row goes away with the next frame, not within the tap.
  Step();
  CHECK(!Scene::Find("Content/Rows/Rows/y"));
  CHECK(Scene::Find("Content/Rows/Rows/z"));

  // Scrolls to the bottom, as a tap needs its row on the screen.
  Named<ScrollView>("Scroll View")->SetVerticalPosition(0);
  Step();
  TapOn("Wheels/Rows/Front");
  // All is 3, and without Front it is 2. That is Rear, so the rows All and None are both unmarked.
  CHECK(!isMarked("Wheels/Rows/None"));
  CHECK(!isMarked("Wheels/Rows/Front"));
  CHECK(isMarked("Wheels/Rows/Rear"));
  CHECK(!isMarked("Wheels/Rows/All"));

  const auto boxOf = [](const std::string& row) { return Named<Image>(row + "/Icon")->GetSprite(); };
  // Tu is ticked from the start through index 1, so its sprite serves as the pattern for a ticked
  // box.
  const Ref<Sprite> ticked = boxOf("Days/Rows/Tu");
  CHECK(boxOf("Days/Rows/Mo") != ticked);
  TapOn("Days/Rows/Mo");
  CHECK(boxOf("Days/Rows/Mo") == ticked);
  CHECK(boxOf("Days/Rows/Tu") == ticked);
  CHECK(told == "c2 y1 Rear Mo");
}

TEST("Nothing stays of a menu that was opened a hundred times, and Escape closes it") {
  const auto inner = MakeShared<Page>("Inner", [](Page& page) {
    page.AddButtonGroup(2,
                        {MakeShared<DeveloperMenuButton>("1", nullptr), MakeShared<DeveloperMenuButton>("2", nullptr),
                         MakeShared<DeveloperMenuButton>("3", nullptr)});
  });
  Menu menu(MakeShared<Page>("Home", [&](Page& page) { page.AddPage(inner); }));
  menu.View->Open(inner);
  Step(2);
  // Three buttons at two to a row make two rows.
  CHECK(Scene::FindAll("ButtonGroupRow").Count() == 2);
  // Counted after the first opening and with inactive objects, so that rows which are hidden
  // instead of destroyed would show as growth.
  const int objects = Scene::FindComponents<Transform>(Inactive::Include).Count();
  for (int i = 0; i < 100; ++i) {
    menu.View->OpenRoot();
    menu.View->Close();
    menu.View->Open(inner);
    Step();
  }
  CHECK(Scene::FindComponents<Transform>(Inactive::Include).Count() == objects);

  InputFeed::PressKey(Key::Escape);
  Step();
  // Escape acts when it is released, so the menu must still be there while the key is down.
  CHECK(menu.View->GetVisible());
  InputFeed::ReleaseKey(Key::Escape);
  Step();
  CHECK(!menu.View->GetVisible());
  menu.View->OpenActiveOrRoot();
  CHECK(TextOf("Header/Title") == "Inner");
}

TEST("The opacity is kept within its limits, for the next run too") {
  // Stored before the menu is made, because the menu reads it when it starts. The raised value
  // must also be written back.
  EnginePreferences::SetFloat("developerMenuPrefs-opacity", 0.05f);
  Menu menu(MakeShared<Page>("Home", [](Page&) {}));
  CHECK(Named<CanvasGroup>("Menu/Canvas")->GetAlpha() == 0.1f);
  CHECK(EnginePreferences::GetFloat("developerMenuPrefs-opacity") == 0.1f);
}

TEST("What a page could add before an error is shown") {
  Menu menu(MakeShared<Page>("Home", [](Page& page) {
    page.AddLabel("First", "1");
    throw InvalidOperationError("no second");
  }));
  // The error is reported, yet the label added before the throw stays on the page.
  ExpectError("no second");
  CHECK(TextOf("First label/Value") == "1");
}

TEST("An animation reports every frame from 0 to 1, after its delay") {
  std::string told;
  DeveloperMenuAnimationTimer timer;
  timer.Start(2, 1, [&](float progress) { told += Format("{0} ", progress); });
  // The delay of 1 takes two updates, the second of which reports 0. Over a duration of 2, every
  // half second then adds 0.25, so the sixth update reports 1 and the last three report nothing.
  for (int i = 0; i < 9; ++i) timer.Update(0.5f);
  CHECK(told == "0 0.25 0.5 0.75 1 ");
  CHECK(!timer.IsPlaying());
}

TEST("Messages rise, end, and are used again") {
  Menu menu(MakeShared<Page>("Home", [](Page&) {}));
  const Ref<DeveloperMenuFloatingTextComponent> messages = menu.View->GetFloatingTextComponent();
  messages->DisplayText("one");
  messages->DisplayText("two", {.TextColor = Color::Red});
  // Messages must go on rising and end even though the menu is closed.
  menu.View->Close();
  const float start = Named<RectTransform>("Messages/Message")->GetAnchoredPosition().y;
  Wait(0.5);
  CHECK(Named<RectTransform>("Messages/Message")->GetAnchoredPosition().y > start + 10);
  Wait(2);
  CHECK(!Named<RectTransform>("Messages")->GetOwner()->IsActive());
  messages->DisplayText("three");
  // Three messages were shown but two objects exist, so the third took over one that had ended.
  CHECK(Scene::FindAll("Messages/Message", Inactive::Include).Count() == 2);
  CHECK(Named<Label>("Messages/Message")->GetText() == "three");
}

}  // namespace Testing::DeveloperMenuView
