/*
 * Opens the screens around the shop on two window shapes and collects the names of labels and
 * buttons that leave the safe area. Corners are projected through the screen's own camera, so they
 * can be compared with the window's pixels. The expected text is empty, so a failed check shows
 * the names at fault.
 */
#include "game/presentation/dialogs/IapPackDetailedStateData.h"
#include "game/screens/shop/CoverPageStateData.h"
#include "game/screens/shop/IapPurchaseConfirmStateData.h"
#include "game/screens/shop/SubscriptionPageStateData.h"
#include "game/screens/shop/codes/GiftCodeClaimedState.h"
#include "tests/game/screens/shop/TestShopScreen.h"

namespace Testing::ShopSafeAreaTest {

/// The names of the words and buttons that reach out of the safe area. What scrolls can be brought into it, and a
/// button as wide as the screen is a close area.
std::string FindOutsiders(Ref<BaseState> screen) {
  const Ref<Camera> camera = screen->GetCameraStack().First();
  const Rect safe = Window::GetSafeArea();
  std::string names;
  for (const Ref<RectTransform> rect : screen->GetComponentsInChildren<RectTransform>()) {
    if (!rect->GetComponent<Label>() && !rect->GetComponent<ButtonUI>()) continue;
    if (rect->GetComponentInParent<ScrollView>()) continue;
    const auto corners = rect->GetWorldCorners();
    // Corners 0 and 2 are opposite ones, lower left and upper right, so these two points are
    // enough to describe the rectangle.
    const Vector3 min = camera->WorldToScreenPoint(corners[0]), max = camera->WorldToScreenPoint(corners[2]);
    // The one pixel allows for rounding: in a window 1560 wide, whatever spans 1559 or more is
    // skipped.
    if (max.x - min.x >= Window::GetSize().x - 1) continue;
    if (!safe.Contains(Vector2(min.x, min.y)) || !safe.Contains(Vector2(max.x, max.y))) names += rect->GetName() + " ";
  }
  return names;
}

TEST("The screens around the shop keep their words and buttons clear of a notch and a home bar") {
  TestShopScreen shop({.HasWelcomeOffers = true});
  const Shared<IapOfferData> toys = shop.GetOffer("toys");
  // Two states stand here twice because their data changes what they show: the confirmation with
  // and without an offer, the cover page with its flag on and off.
  const std::pair<uint32_t, Shared<StateData>> screens[] = {
      {SceneSM::Dialog3::IapPackDetailedState,
       MakeShared<IapPackDetailedStateData>(toys, IapStoreListingType::MainStore, nullptr, "test")},
      {SceneSM::Dialog3::SubscriptionPageState, MakeShared<SubscriptionPageStateData>()},
      {SceneSM::Dialog4::IapPurchaseConfirmState, MakeShared<IapPurchaseConfirmStateData>(toys, shop.Map)},
      {SceneSM::Dialog4::IapPurchaseConfirmState, MakeShared<IapPurchaseConfirmStateData>(nullptr, shop.Map)},
      {SceneSM::Dialog4::SubscriptionActivatedState, nullptr},
      {SceneSM::Dialog4::GiftCodeInputState, nullptr},
      {SceneSM::Dialog4::GiftCodeClaimedState, MakeShared<GiftCodeClaimedStateData>(nullptr)},
      {SceneSM::Base::CoverPageState, MakeShared<CoverPageStateData>(true)},
      {SceneSM::Base::CoverPageState, MakeShared<CoverPageStateData>(false)}};

  // A long phone with a notch, and a tablet.
  for (const auto& [size, insets] :
       {std::pair(Vector2Int(1560, 720), Vector4(88, 40, 88, 0)), {{1024, 768}, {0, 20, 0, 24}}}) {
    // Size and insets are set before any screen is shown, so each is opened with the values it is
    // checked against.
    Window::SetSize(size.x, size.y);
    Window::SetSafeAreaInsets(insets);
    for (const auto& [state, data] : screens) {
      shop.Show(state, data);
      INFO(shop.GetFrontName(), " at ", size.x);
      CHECK(FindOutsiders(shop.GetFront()) == "");
      // Each screen is closed again, so the next one isn't opened on top of it.
      shop.GoBack();
    }
  }
}

}  // namespace Testing::ShopSafeAreaTest
