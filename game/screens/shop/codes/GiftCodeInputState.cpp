/*
 * Tries a typed code on the limited-time gifts first, then on the backend. OnRedeemPressed starts
 * each attempt. Refusals go through Refuse, which reports them and shows the alert; only a missing
 * network opens another state instead. A backend answer may come after the dialog was shut, so its
 * handlers are static, and grant and report without it. _isWaiting spans the request: a refusal in
 * the open dialog ends it, while success leaves it set until the next OnEnter.
 */
#include "game/screens/shop/codes/GiftCodeInputState.h"

#include <algorithm>

#include "engine/core/Task.h"
#include "engine/scene/Transform.h"
#include "engine/ui/controls/InputField.h"
#include "game/Gameplay/tweens/TransformTweenerComponent.h"
#include "game/analytics/events/GiftEvents.h"
#include "game/data/actions/CharacterActionBase.h"
#include "game/data/actions/CharacterEmojiCatalog.h"
#include "game/data/builder/BuilderPaintingOption.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/characters/CharacterSlotsCatalog.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/unlocks/AdGatedFeatureCatalog.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/gifts/LimitedTimeGiftManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/monetization/coupons/CouponManager.h"
#include "game/screens/dialogs/Notices.h"
#include "game/screens/shop/codes/GiftCodeClaimedState.h"
#include "game/serialization/StoreRecords.h"
#include "game/states/LayerState.h"

namespace Corvane::World {
namespace {

/// Codes are written in capitals, however they were typed. Keyboards like to add a space.
std::string ToGiftCode(const std::string& text) {
  // Only a to z change, so " ab-12c " becomes "AB-12C", and digits, dashes and accented letters
  // stay as they are.
  std::string typed(Trim(text));
  for (char& letter : typed) {
    if (letter >= 'a' && letter <= 'z') letter -= 'a' - 'A';
  }
  return typed;
}

// Claims are looked up by the gift's id, not by its code.
bool IsGiftOfCodeClaimed(const Shared<LimitedTimeGiftManager::LimitedTimeGiftDefinition>& gift) {
  return Current::UserData()->LimitedTimeGiftData->ClaimedLimitedTimeGifts.ContainsKey(*gift->GetGiftId());
}

// The value may be a full id or a suffix. The suffix is tried only when no pack has it as its id.
Ref<WorldIapPack> FindPackOfCode(const Text& idOrSuffix) {
  const Ref<WorldIapPack> pack = IapPacks::FindById(idOrSuffix);
  return pack ? pack : IapPacks::FindBySuffix(idOrSuffix);
}

/// False for what only newer versions have.
bool IsItem(const Text& id) {
  const Ref<CatalogIndex> index = CatalogIndex::Instance();
  const Ref<CatalogBase> catalogs[] = {index->GetPropCatalog(),
                                       index->GetCharacterCustomization().GetOptionCatalog(),
                                       index->GetCharacterSlotsCatalog(),
                                       index->GetBuilder().GetColorOptionCatalog(),
                                       index->GetBuilder().GetPatternOptionCatalog(),
                                       index->GetCharacterEmojiCatalog(),
                                       index->GetCharacterActionCatalog(),
                                       index->GetAdGatedFeatureCatalog()};
  return std::ranges::any_of(catalogs, [&](const auto& each) { return each->DoesCatalogContainEntryWithId(id); });
}

}  // namespace

void GiftCodeInputState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  SetOpaque(false);
  _isOpen = true;
  // Typing stays off until OnTransitionInCompleted, which also connects the field's events. The
  // code filled in below therefore sets off no handler.
  _inputField->SetEnabled(false);
  ShowAlert(false);
  SetIsWaiting(false);
  FillInUnclaimedCode();
}

// Offers the first gift that isn't claimed yet, with the caret behind its code. When all are
// claimed, the field keeps the text it had.
void GiftCodeInputState::FillInUnclaimedCode() {
  for (const auto gift : LimitedTimeGiftManager::GetGiftDefinitions()) {
    if (IsGiftOfCodeClaimed(gift)) continue;
    _inputField->SetText(gift->GetGiftCode());
    return _inputField->SetCaretPosition(static_cast<int>(_inputField->GetText().size()));
  }
}

void GiftCodeInputState::BeginTyping() {
  _inputField->BeginEditing();
  _inputField->SelectAll();
}

void GiftCodeInputState::OnExit() {
  // From here on IsOpen is false, so a late refusal is still reported but leaves the widgets
  // alone.
  _isOpen = false;
  BaseState::OnExit();
}

void GiftCodeInputState::OnTransitionInCompleted() {
  _inputField->SetEnabled(true);
  _submitted = _inputField->OnSubmit.Add(this, [this](const Text&) { OnRedeemPressed(); });
  _textChanged = _inputField->OnValueChanged.Add(this, [this](const Text&) { OnInputTextChanged(); });
  BeginTyping();
}

void GiftCodeInputState::OnTransitionOutStarted() {
  _inputField->SetEnabled(false);
  _submitted.Disconnect();
  _textChanged.Disconnect();
}

// Redeeming

void GiftCodeInputState::OnRedeemPressed() {
  // Hiding the button isn't enough: submitting from the field comes here too, and would send a
  // second request.
  if (_isWaiting) return;

  const Text code = ToGiftCode(_inputField->GetText());
  // An empty field counts as an unknown code, and nobody is asked.
  if (code.IsNullOrEmpty()) return Refuse(this, Outcome::Unknown, code);
  // This comes before the gifts too, so even a code that the game knows by itself needs a
  // connection.
  if (!ManagerSystem::Instance()->IsNetworkAvailable()) {
    PostRedeemEvent(Outcome::NoInternet, code);
    return OpenNoInternetState();
  }
  if (TryRedeemLimitedTimeGift(code)) return;

  SetIsWaiting(true);
  // The callbacks carry a Ref, which IsOpen tests before the dialog is touched, rather than a bare
  // this.
  const Dialog dialog = this;
  ManagerSystem::Instance()->GetCouponManager()->PostRedeemCoupon(
      code, [dialog](Shared<Coupon> coupon) { return OnGiftCodeFinish(dialog, coupon); },
      [dialog, code] { OnGiftCodeCancel(dialog, code); }, [dialog, code] { OnGiftCodeError(dialog, code); });
}

// The comparison is exact and the typed code is in capitals by now, so only a gift code defined in
// capitals can match. A claimed gift returns true as well: the code has been dealt with, and the
// backend isn't asked.
bool GiftCodeInputState::TryRedeemLimitedTimeGift(const Text& code) {
  for (const auto gift : LimitedTimeGiftManager::GetGiftDefinitions()) {
    if (gift->GetGiftCode() != code) continue;

    if (IsGiftOfCodeClaimed(gift)) {
      Refuse(this, Outcome::AlreadyOwned, code);
    } else {
      ManagerSystem::Instance()->GetLimitedTimeGiftManager()->ClaimGift(gift);
      PostRedeemEvent(Outcome::Valid, code);
      QueueStateChange(SceneSM::Dialog4::GiftCodeClaimedState, MakeShared<WelcomeGiftClaimStateData>(gift));
    }
    return true;
  }
  return false;
}

void GiftCodeInputState::SetIsWaiting(bool isWaiting) {
  _isWaiting = isWaiting;
  _redeemButton->SetActive(!isWaiting);
  _waitingWheel->SetActive(isWaiting);
}

// Grants what is new, and returns true only if something was. isAnyKnown tells rewards that this
// version lacks from those already owned: an owned pack with an unknown item ends as AlreadyOwned,
// two unknown items as NeedsNewerVersion. A new pack with an unknown item is granted, and the
// unknown part is passed over.
bool GiftCodeInputState::OnGiftCodeFinish(Dialog dialog, const Shared<Coupon>& coupon) {
  const auto refuse = [&](Outcome outcome) {
    Refuse(dialog, outcome, coupon->Code);
    return false;
  };
  if (coupon->Rewards.IsNullOrEmpty()) return refuse(Outcome::Unavailable);

  const Shared<InventoryManager> inventory = ManagerSystem::Instance()->GetInventoryManager();
  List<Text> items;
  Ref<WorldIapPack> firstPack;
  bool isAnyKnown = false;
  for (const Shared<BackendRewardPack> reward : PresentItems(coupon->Rewards)) {
    if (reward->Type == "IAP") {
      const Ref<WorldIapPack> pack = FindPackOfCode(reward->Value);
      isAnyKnown |= pack != nullptr;
      if (!pack || IapPacks::IsBought(pack)) continue;
      // Packs are unlocked at once, while items wait for a single call after the checks. Both
      // checks pass once a pack got here, since it is known and firstPack is set, so nothing is
      // refused after a grant.
      ManagerSystem::Instance()->GetGamePurchaseManager()->TryToUnlockRewardsForIapSuffix(pack->SuffixId, true);
      if (!firstPack) firstPack = pack;
    } else if (reward->Type == "ITEM" && IsItem(reward->Value)) {
      isAnyKnown = true;
      // An item that is only lent is available but not owned, so it is still given.
      if (!inventory->GetItemStatus(reward->Value).IsAvailable || inventory->IsOnlyLent(reward->Value))
        items.Add(reward->Value);
    }
  }
  if (!isAnyKnown) return refuse(Outcome::NeedsNewerVersion);
  if (!firstPack && items.IsEmpty()) return refuse(Outcome::AlreadyOwned);

  inventory->OnItemsAwarded(items);
  PostRedeemEvent(Outcome::Valid, coupon->Code);
  // With items alone firstPack is null, and the next dialog shows its generic picture.
  ShowClaimed(MakeShared<GiftCodeClaimedStateData>(firstPack));
  return true;
}

// The answer can come while another dialog is in front or nothing has settled, so this waits for a
// state that can open one. The opener is looked up again after the wait, as it need not be the
// dialog that asked.
Task<> GiftCodeInputState::ShowClaimed(Shared<StateData> gift) {
  const Task<> waiting = WaitUntil([] { return FindOpener() != nullptr; });
  co_await waiting;
  FindOpener()->QueueStateChange(SceneSM::Dialog4::GiftCodeClaimedState, gift);
}

/// This dialog gives way to it, or once it has been shut, whichever screen can open another says so.
Ref<BaseState> GiftCodeInputState::FindOpener() {
  // A front in the Dialog4 layer or above gives null, unless it is the input dialog itself.
  const Ref<BaseState> front = GetSettledFront();
  const bool isFree = front && front->GetLayerState()->GetLayerIndex() < GetLayerIndex(SceneSM::Dialog4::DefaultState);
  return isFree || front.As<GiftCodeInputState>() ? front : nullptr;
}

// The event goes first, as it is due even when the dialog is gone. In an open dialog the button
// then takes the wheel's place again, so that another code can be tried.
void GiftCodeInputState::Refuse(Dialog dialog, Outcome outcome, const Text& input) {
  PostRedeemEvent(outcome, input);
  if (!IsOpen(dialog)) return;

  dialog->SetIsWaiting(false);
  dialog->Alert(outcome);
}

void GiftCodeInputState::PostRedeemEvent(Outcome outcome, const Text& input) {
  const auto post = [&](const char* validity, const char* reason) {
    GiftCodeRedeem::Create(input, validity, reason).Post();
  };
  switch (outcome) {
    case Outcome::Valid:
      return post("valid", "");
    case Outcome::Unknown:
      return post("invalid", "Gift code does not exist");
    case Outcome::AlreadyOwned:
      return post("invalid", "Content already owned");
    // Both are reported alike; only the alert tells them apart.
    case Outcome::NeedsNewerVersion:
    case Outcome::Unavailable:
      return post("unavailable", "Gift codes currently unavailable");
    case Outcome::NoInternet:
      return post("unavailable", "No internet");
  }
}

// The alert

void GiftCodeInputState::Alert(Outcome outcome) {
  // One text shows at a time. Valid and NoInternet have none, and Refuse isn't called with them.
  _invalidCodeText->SetActive(outcome == Outcome::Unknown);
  _contentOwnedText->SetActive(outcome == Outcome::AlreadyOwned);
  _newerVersionText->SetActive(outcome == Outcome::NeedsNewerVersion);
  _errorText->SetActive(outcome == Outcome::Unavailable);
  ShowAlert(true);
  BeginTyping();
  // A running shake is left to finish. The target is measured from the current position, so a new
  // shake begun halfway would start from a shifted place and end there.
  if (_tweener->IsEnabled()) return;

  // The curve scales the way to this point and ends at 0, so the box comes back: with an offset of
  // 0.5, one at x = 2 swings towards 2.5 and ends at 2.
  const Vector3 aside = _tweener->GetTransform()->GetPosition() + Vector3(_shakeOffset, 0, 0);
  _tweener->StartTween(TweenType::Position, aside, 0, _shakeDuration, _alertShakeAnimationCurve);
}

void GiftCodeInputState::ShowAlert(bool isShown) {
  _alert->SetActive(isShown);
  _alertBorder->SetActive(isShown);
  _normalBorder->SetActive(!isShown);
}

REGISTER(GiftCodeInputState, &GiftCodeInputState::OnRedeemPressed, &GiftCodeInputState::Exit)

}  // namespace Corvane::World
