#include "engine/core/Frame.h"
#include "engine/graphics/Png.h"
#include "game/Gameplay/characters/wardrobe/UserGeneratedWardrobePropComponent.h"
#include "game/places/beauty-studio/clothes/DrawableItemGroup.h"
#include "game/places/beauty-studio/clothes/FashionDesignerEditor.h"
#include "game/places/beauty-studio/clothes/ItemDrawer.h"
#include "game/places/beauty-studio/clothes/StickerHandler.h"
#include "game/places/beauty-studio/clothes/StickerItem.h"
#include "tests/support/PlayRoom.h"

namespace Testing::DrawingBoardTest {

/// The shipped board, with a T-shirt on it.
struct Studio {
  PlayRoom Room;
  Prop Board = Room.Put("DrawingBoard", {0, -3.2f});
  Ref<FashionDesignerEditor> Editor = Board->GetTag<FashionDesignerEditor>();

  /// From the middle of the shirt's shoulders.
  Vector2 OnShirt(Vector2 place) const {
    return Vector2(Editor->GetCurrentItemGroup()->GetTransform()->GetPosition()) + place;
  }
  void DrawLine(Vector2 from, Vector2 to, int steps) {
    const int finger = Room.Press(OnShirt(from));
    for (int i = 1; i <= steps; ++i) Room.Move(finger, OnShirt(glm::mix(from, to, float(i) / steps)));
    Room.Lift(finger);
  }
  std::vector<Pixels> Finish() {
    const Task<std::vector<DrawnSkinPart>> drawing = Editor->GetCurrentItemGroup()->GeneratePngDataForAllItemsAsync();
    for (int i = 0; i < 100 && !drawing.IsDone(); ++i) Wait(0.02);
    std::vector<Pixels> pieces;
    for (const DrawnSkinPart& part : drawing.GetResult()) pieces.push_back(DecodePng(part.Png));
    return pieces;
  }
  int CountGarments() { return Room.Count("FoldedPaintedTshirt"); }
};

int CountDifferences(const Pixels& one, const Pixels& other) {
  int count = 0;
  for (size_t i = 0; i < one.Bytes.size(); ++i) count += std::abs(one.Bytes[i] - other.Bytes[i]) > 40;
  return count;
}

TEST("a line is the same on every piece, however quick the finger was, and wherever it began") {
  Studio studio;
  std::vector<Pixels> expected;
  for (const int steps : {150, 12, 1}) {
    studio.Editor->ClearAll();
    const std::vector<Pixels> bare = studio.Finish();
    studio.DrawLine({-2.5f, -0.4f}, {2.5f, -0.5f}, steps);
    const std::vector<Pixels> drawn = studio.Finish();
    REQUIRE(drawn.size() == 4);  // the last is the folded picture
    if (expected.empty()) expected = drawn;
    for (size_t i = 0; i < drawn.size(); ++i) {
      CHECK(CountDifferences(drawn[i], bare[i]) > 500);
      CHECK(CountDifferences(drawn[i], expected[i]) < 100);
    }
  }
}

TEST("a sticker looks the same once it is baked in, and belongs to the finger that drags it") {
  Studio studio;
  const Ref<StickerHandler> stickers = studio.Editor->GetStickerHandler();
  studio.Room.Tap(PartOf<Transform>(studio.Board, "Panel/Tabs/DesignerStickers")->GetPosition() + Vector3(0.4f, 0, 0));
  const Vector2 heart = Vector2(PartOf<Transform>(studio.Board, "Panel/InChest")->GetPosition()) + Vector2(0, 1.6f);
  const int finger = studio.Room.Press(heart);
  studio.Room.Move(finger, heart + Vector2(-0.4f, 0));
  studio.Room.Move(finger, heart + Vector2(-0.8f, 0));
  REQUIRE(stickers->GetStickers().Count() == 1);

  const int other = studio.Room.Press(studio.OnShirt({0, -2}));
  studio.Room.Lift(other);
  studio.Room.Move(finger, studio.OnShirt({0.5f, -1.5f}));
  const Ref<StickerItem> sticker = stickers->GetStickers().First();
  CHECK(IsNear(sticker->GetTransform()->GetPosition(), studio.OnShirt({0.5f, -1.5f})));
  studio.Room.Lift(finger);
  REQUIRE(stickers->GetStickers().Count() == 1);

  studio.Editor->FlattenStickers();
  CHECK(stickers->GetStickers().IsEmpty());
  // The heart is 1.5 units wide, and the front has 100 pixels for each.
  const Pixels front = studio.Finish()[2];
  const auto isRed = [&](float x, float y) {
    const Color color = front.Get(139 + static_cast<int>(x * 100), 280 + static_cast<int>(y * 100));
    return color.R > 0.7f && color.G < 0.5f;
  };
  CHECK((isRed(0.5f, -1.5f) && isRed(0, -1.4f) && isRed(1, -1.4f)));
  CHECK(!(isRed(-0.4f, -1.5f) || isRed(0.5f, -0.6f) || isRed(0.5f, -2.4f)));
}

TEST("the board makes one garment, waits until that is taken, and goes on in the tab that is open") {
  Studio studio;
  studio.DrawLine({-1, -1}, {1, -1}, 5);
  studio.Editor->HandleSpawnClothingItemButtonPressed();
  studio.Editor->HandleSpawnClothingItemButtonPressed();
  Wait(1);
  CHECK(studio.CountGarments() == 1);
  studio.Editor->HandleSpawnClothingItemButtonPressed();
  Wait(0.5);
  CHECK(studio.CountGarments() == 1);
  const auto isPainting = [&] { return studio.Editor->GetItemDrawer()->IsEnabled(); };
  CHECK(!isPainting());

  // It hangs there after a restart too, three times as large as elsewhere, and holds the board.
  studio.Room.Reopen();
  studio.Board = studio.Room.Find("DrawingBoard");
  studio.Editor = studio.Board->GetTag<FashionDesignerEditor>();
  const Prop garment = studio.Room.Find("FoldedPaintedTshirt");
  CHECK(garment->GetParentProp() == studio.Board);
  CHECK(garment->GetTransform()->GetWorldScale().x == doctest::Approx(3));
  CHECK(!isPainting());

  studio.Room.Drag(garment, {4, -3.9f});
  CHECK(garment->GetTransform()->GetWorldScale().x == doctest::Approx(1));
  CHECK(isPainting());
  CHECK(!studio.Editor->GetStickerHandler()->IsEnabled());
}

TEST("without a single picture no garment is made, and the board can be used again") {
  Studio studio;
  studio.Editor->GetCurrentItemGroup()->Deinitialize();
  studio.Editor->HandleSpawnClothingItemButtonPressed();
  Wait(0.5);
  CHECK(studio.CountGarments() == 0);
  CHECK(studio.Editor->GetItemDrawer()->IsEnabled());
}

}  // namespace Testing::DrawingBoardTest
