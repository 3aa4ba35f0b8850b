/*
 * Taps through the face painting panel as it is shipped and compares what it reports. Panel
 * subscribes to the selection and clear events and joins what they tell into one text, which
 * TakeHeard returns and empties. A text with two names therefore means two reports since the last
 * look, and an empty one means that the tap selected nothing.
 */
#include "engine/device/Window.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/screens/facepaint/FacePaintCatalog.h"
#include "game/screens/facepaint/FacePaintUiView.h"
#include "tests/engine/ui/UiStage.h"
#include "tests/game/screens/locks/Resort.h"

namespace Testing::FacePaintPanelTest {

/// The shipped panel on a screen of its own.
struct Panel : Resort {
  explicit Panel(const Options& options = Options()) : Resort(options) {
    // A blank state takes the place of the world map, so that nothing else is shown or tapped.
    Replace(SceneSM::Base::WorldMapState,
            Build(R"({"components": [{"is": "BlankState"}]})")->GetComponent<BaseState>());
    Show(SceneSM::Base::WorldMapState);
    Window::SetSize(1706, 960);
    Build(R"({ "children": [{ "name": "Camera", "at": [900, 0], "components": [{ "is": "Camera" }] },
      { "name": "Canvas", "components": [{ "is": "Canvas", "camera": "#Camera" }, { "is": "CanvasScaler" }], "children": [
        { "name": "Panel", "from": "screens/face-painting/panel" }] }] })");
    const auto view = Named<FacePaintUiView>("Panel");
    // Subscribed before Initialize, since the panel selects its first tool during the start and
    // that has to be heard too.
    view->OnItemSelected.Add([this](auto item) { _heard += item ? item->GetId().ToString() : "none"; }).Keep();
    view->OnClearCanvasButtonClicked.Add([this] { _heard += "clear"; }).Keep();
    view->Initialize(Assets::Load<FacePaintCatalog>("catalogs/face-paint/tools"),
                     Assets::Load<FacePaintUiResources>("screens/face-painting/resources"), _loader);
    Wait(0.5);
  }

  /// What the panel tells of.
  std::string TakeHeard() { return std::exchange(_heard, ""); }
  // Returns also what was told before the tap, if nobody has taken it yet.
  std::string HearTap(const std::string& path) {
    Click("Panel/" + path);
    return TakeHeard();
  }
  std::string HearTapOnItem(const std::string& id) { return HearTap("Items/Content/" + id); }

 private:
  Shared<AssetLoader> _loader = MakeShared<AssetLoader>(ManagerSystem::GetAssetManager());
  std::string _heard;
};

TEST("a tab selects its first tool, but no sticker; a tool is selected once, and each tap on a sticker brings one") {
  Panel panel;
  CHECK(panel.TakeHeard() == "FacePaintRed");
  // Red is selected already, so a tap on it tells nothing.
  CHECK(panel.HearTapOnItem("FacePaintRed") == "");
  CHECK(panel.HearTapOnItem("FacePaintEraser") == "FacePaintEraser");
  // After another tool red can be selected again.
  CHECK(panel.HearTapOnItem("FacePaintRed") == "FacePaintRed");
  CHECK(panel.HearTap("Clear") == "clear");

  CHECK(panel.HearTap("Tabs/Pictures") == "FacePaintPictureTiger");
  CHECK(panel.HearTap("Tabs/Stickers") == "");
  CHECK(panel.HearTapOnItem("FacePaintStickerStar") == "FacePaintStickerStar");
  CHECK(panel.HearTapOnItem("FacePaintStickerStar") == "FacePaintStickerStar");
  CHECK(!panel.Shows("Panel/Items/Content/FacePaintRed"));
}

TEST("a locked colour stays locked when another is chosen, until its video was watched") {
  Panel panel;
  // The first name is left over from the start of the panel, as this test hasn't taken it; the
  // second is the tap's.
  CHECK(panel.HearTapOnItem("FacePaintBlue") == "FacePaintRedFacePaintBlue");
  // The tap starts a video instead of selecting. Nothing is heard until a tap after that video has
  // ended well.
  CHECK(panel.HearTapOnItem("FacePaintTeal") == "");
  // A video that was broken off unlocks nothing, so the next tap starts another one.
  panel.EndVideo(false);
  CHECK(panel.HearTapOnItem("FacePaintTeal") == "");
  panel.EndVideo(true);
  Wait(0.5f);  // a tap at once would be meant for the video's button
  CHECK(panel.HearTapOnItem("FacePaintTeal") == "FacePaintTeal");
}

TEST("where there are no videos nothing is locked, and neither is what the pack has brought") {
  SUBCASE("no videos") {
    Panel panel({.StoreGroup = "amazon", .HasVideo = false});
    CHECK(panel.HearTapOnItem("FacePaintTeal") == "FacePaintRedFacePaintTeal");
  }
  SUBCASE("bought while the panel is open") {
    Panel panel;
    // The panel has been built with the lock on; the purchase has to open it without building the
    // panel anew.
    panel->GetGamePurchaseManager()->UnlockRewardsForIap(IapPacks::FindBySuffix("dress_up"), false, true);
    CHECK(panel.HearTapOnItem("FacePaintTeal") == "FacePaintRedFacePaintTeal");
  }
}

}  // namespace Testing::FacePaintPanelTest
