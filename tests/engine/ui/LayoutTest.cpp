/*
 * Places rectangles through templates, setters and layout components, and compares where they end
 * up. PlaceOf gives "x y width height" in screen pixels from the bottom left, and BuildCanvas
 * starts from a screen of 1000 by 600 on which a canvas unit is a pixel. Anchored rectangles
 * follow a change at once, while layouts, fitters and the canvas size are read after Step or
 * Layout::Settle.
 */
#include "engine/ui/layout/Layout.h"

#include "engine/device/Window.h"
#include "engine/types/ContentReader.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/Image.h"
#include "tests/engine/ui/UiStage.h"

using namespace Engine;
using namespace Testing;

TEST("one line of content says where an object goes") {
  // A named anchor also sets the pivot unless one is given: TopRight at [-10, -20] puts the right
  // edge at 990 and the top at 580. An inset runs left, bottom, right, top, stretches the box when
  // no anchor is named, and counts only along stretched axes, so under TopEdge it narrows the
  // width to 900 and leaves the height of 80.
  const std::pair<const char*, const char*> cases[] = {
      {R"("size": [200, 100])", "400 250 200 100"},
      {R"("anchor": "TopRight", "at": [-10, -20], "size": 100)", "890 480 100 100"},
      {R"("anchor": "BottomLeft", "pivot": "Center", "at": [60, 60], "size": 100)", "10 10 100 100"},
      {R"("anchor": [0.25, 0.5], "size": 100)", "200 250 100 100"},
      {R"("anchor": "Fill")", "0 0 1000 600"},
      {R"("inset": [10, 20, 30, 40])", "10 20 960 540"},
      {R"("anchor": "TopEdge", "inset": 50, "size": [0, 80], "at": [0, -10])", "50 510 900 80"},
      {R"("anchor": [0.5, 0, 1, 1], "inset": 10, "pivot": "TopLeft")", "510 10 480 580"},
      {R"("components": [{"is": "RectTransform", "anchoredPosition": [100, 0], "sizeDelta": 20}])", "590 290 20 20"},
  };
  for (const auto& [keys, place] : cases) {
    CAPTURE(std::string(keys));
    BuildCanvas(std::string(R"({"name": "Box", )") + keys + "}");
    CHECK(PlaceOf("Box") == place);
    // The next round builds another Box, so this one must be gone before it is looked up by name.
    Scene::Close();
  }
  CHECK_THROWS_AS(MakeTemplate(R"({"anchor": "Above"})"), ContentError);
}

TEST("rectangles follow their parents at once, and moving one in the world moves it from its anchors") {
  BuildCanvas(R"({"name": "Panel", "size": [400, 200], "children": [
    {"name": "Inner", "inset": 10, "children": [{"name": "Corner", "anchor": "TopRight", "size": 20}]}]})");
  Named<RectTransform>("Panel")->SetSize({600, 400});
  // No Step is needed: the panel now reaches 800 by 500, the inset takes 10, and the corner's 20
  // units end at 790 by 490.
  CHECK(PlaceOf("Corner") == "770 470 20 20");

  const Ref<RectTransform> corner = Named<RectTransform>("Corner");
  corner->SetLocalPosition({0, 0, 0});
  // Local zero is Inner's pivot, its centre at (500, 300), while the anchor stays at Inner's top
  // right, (790, 490). The difference is the anchored position.
  CHECK(corner->GetAnchoredPosition() == Vector2(-290, -190));
  corner->SetParent(Named<Transform>("Canvas"), Keep::WorldPlace);
  // The corner's own pivot is its top right, so with that at (500, 300) its rectangle begins at
  // 480 by 280. The change of parent keeps it there.
  CHECK(PlaceOf("Corner") == "480 280 20 20");

  const Ref<RectTransform> inner = Named<RectTransform>("Inner");
  inner->SetParent(Named<Transform>("Canvas"), Keep::LocalValues);
  // With its local values kept, the inset of 10 now applies to the whole canvas. The copy under
  // Panel fits itself to 600 by 400 in the same way.
  CHECK(PlaceOf("Inner") == "10 10 980 580");
  CHECK(InstantiateAsleep(inner, Named<Transform>("Panel"))->GetSize() == Vector2(580, 380));

  // Adding a graphic to a plain object must give it a RectTransform.
  CHECK(SceneObject::Create("Made")->AddComponent<Image>()->GetTransform().As<RectTransform>());
}

TEST("a canvas fills any screen, and a safe area keeps out of its notch") {
  BuildCanvas(R"({"name": "Safe", "components": [{"is": "SafeAreaFitter"}]})");
  const Ref<RectTransform> canvas = Named<RectTransform>("Canvas");
  Window::SetSize(1500, 600);
  Window::SetSafeAreaInsets({90, 30, 0, 0});
  Step();
  CHECK(canvas->GetSize() == Vector2(1500, 600));
  CHECK(PlaceOf("Safe") == "90 30 1410 570");

  Window::SetSize(500, 500);
  Step();
  // The scale is 500 / 1000 = 0.5, the smaller of the two ratios, so the whole 1000 by 600 still
  // fits and the canvas gains height instead. PlaceOf reports pixels, hence 500 by 500.
  CHECK(canvas->GetSize() == Vector2(1000, 1000));
  CHECK(PlaceOf("Canvas") == "0 0 500 500");

  Named<CanvasScaler>("Canvas")->SetScaling(CanvasScaling::KeepHeight);
  Step();
  // KeepHeight scales by 500 / 600, which leaves 600 units each way on a square screen.
  CHECK(canvas->GetSize() == Vector2(600, 600));
}

TEST("a row shares out its room") {
  BuildCanvas(R"({"name": "Row", "anchor": "BottomLeft", "size": [620, 100], "components": [
    {"is": "HorizontalLayout", "padding": [10, 0, 10, 20], "spacing": 50, "widths": "Preferred", "heights": "Fill"}],
    "children": [
      {"name": "A", "components": [{"is": "LayoutElement", "minWidth": 100, "preferredWidth": 200}]},
      {"name": "Off", "active": false, "size": 500},
      {"name": "Badge", "size": 10, "components": [{"is": "LayoutElement", "ignoresLayout": true}]},
      {"name": "B", "components": [{"is": "LayoutElement", "preferredWidth": 100, "flexibleWidth": 1}]}]})");
  Step();
  // Padding and spacing leave 620 - 20 - 50 = 550. The preferred widths take 300, and the other
  // 250 go to B, the only flexible one. Off and Badge take neither room nor spacing, and Badge
  // stays centred on the row by its own anchor.
  CHECK(PlaceOf("A") == "10 0 200 80");
  CHECK(PlaceOf("B") == "260 0 350 80");
  CHECK(PlaceOf("Badge") == "305 45 10 10");

  Named<RectTransform>("Row")->SetSize({270, 100});
  Step();
  // Now only 200 are left, less than the preferred 300. A gets its minimum of 100 first, and the
  // remaining 100 are split by what is still wanted, 100 each, so both gain 50.
  CHECK(PlaceOf("A") == "10 0 150 80");
  CHECK(PlaceOf("B") == "210 0 50 80");
}

TEST("nested layouts and fitters settle within one frame") {
  BuildCanvas(R"({"name": "Column", "anchor": "TopLeft", "size": [340, 0], "components": [
    {"is": "VerticalLayout", "padding": 10, "spacing": 20, "widths": "Fill", "heights": "Preferred"},
    {"is": "ContentFitter", "fitsHeight": true}],
    "children": [
      {"name": "Grid", "components": [{"is": "GridLayout", "cellSize": [100, 50], "spacing": 10}],
       "children": [{"size": 0}, {"size": 0}, {"name": "Third", "size": 0}, {"name": "Fourth", "size": 0}]},
      {"name": "Centred", "components": [{"is": "HorizontalLayout", "alignment": "Center"}],
       "children": [{"name": "Tall", "size": [40, 100]}, {"name": "Short", "size": [60, 20]}]},
      {"name": "Frame", "components": [{"is": "LayoutElement", "minHeight": 80}],
       "children": [{"name": "Film", "components": [{"is": "AspectFitter", "aspectRatio": 2}]}]}]})");
  Step();
  // The heights add up to 10 + 110 + 20 + 100 + 20 + 80 + 10 = 350. The grid's 110 depend on its
  // width: 320 units hold exactly three cells, so the fourth starts a second row. Widths must
  // therefore be settled before heights.
  CHECK(PlaceOf("Column") == "0 250 340 350");
  CHECK(PlaceOf("Third") == "230 540 100 50");
  CHECK(PlaceOf("Fourth") == "10 480 100 50");
  CHECK(PlaceOf("Tall") == "120 360 40 100");
  CHECK(PlaceOf("Short") == "160 400 60 20");
  // The frame is 320 by 80, so a ratio of 2 is limited by the height and gives 160 by 80, centred.
  CHECK(PlaceOf("Film") == "90 260 160 80");

  Named<RectTransform>("Column")->SetSizeAlong(Axis::Horizontal, 450);
  Layout::Settle(Named<RectTransform>("Column"));
  // 450 less the padding is 430, exactly four cells. The second row goes and the column loses 60
  // units, all without a Step.
  CHECK(PlaceOf("Fourth") == "340 540 100 50");
  CHECK(PlaceOf("Column") == "0 310 450 290");
}

TEST("asking for a transform that an object has already leaves its rectangle as it is") {
  BuildCanvas(R"({"name": "Box", "anchor": "BottomLeft", "size": 100,
                  "components": [{"is": "EmptyGraphic"}, {"is": "Transform"}]})");
  // The template lists a plain Transform after the graphic. It must neither replace the rectangle
  // nor reset its anchor and size.
  const Ref<RectTransform> rect = Named<RectTransform>("Box");
  CHECK(rect->GetOwner()->AddComponent<RectTransform>() == rect);
  CHECK(PlaceOf("Box") == "0 0 100 100");
}
