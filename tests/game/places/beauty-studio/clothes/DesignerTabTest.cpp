#include "game/places/beauty-studio/clothes/panel/FashionDesignerDefinitions.h"
#include "game/places/beauty-studio/clothes/panel/FashionDesignerTabButton.h"
#include "tests/support/PlayRoom.h"
#include "tests/support/Templates.h"

namespace Testing::DesignerTabTest {

TEST("the button of the open tab can't be pressed") {
  PlayRoom room;
  const Prop board = room.Put(R"({ "name": "Board", "from": "test/furniture", "components": [
      { "is": "SpriteRenderer", "sprite": "art/fashion/board" }],
    "children": [{ "add": true, "name": "Tab", "from": "places/beauty-studio/tab", "at": [0, 2] }] })");
  const auto tab = PartOf<FashionDesignerTabButton>(board, "Tab");
  tab->Initialize(ReadAsset<FashionDesignerCategoryDefinition>(
                      R"({ "is": "FashionDesignerCategoryDefinition", "iconReference": "art/fashion/icon-pens" })"),
                  board);
  int clicks = 0;
  tab->OnClicked.Add([&] { ++clicks; }).Keep();
  tab->SetSelected(true, false, true);
  const Vector2 place = Vector2(tab->GetTransform()->GetPosition()) + Vector2(0.3f, 0);
  room.Tap(place);
  Wait(0.5);
  CHECK(clicks == 0);
  tab->SetSelected(false, true, false);
  room.Tap(place);
  CHECK(clicks == 1);
  Wait(0.5);
}

}  // namespace Testing::DesignerTabTest
