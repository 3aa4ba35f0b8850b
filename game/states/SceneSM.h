#pragma once

#include <cstdint>

/// Every state of the game, by layer. The top byte of a constant is its layer; the rest is the id that the state has in
/// content/states, and 0 for a layer that shows nothing.
namespace Corvane::World::SceneSM {

namespace Layer {
constexpr uint32_t Base = 0;
constexpr uint32_t CharacterTray = 1;
constexpr uint32_t Dialog = 2;
constexpr uint32_t Dialog2 = 3;
constexpr uint32_t Dialog3 = 4;
constexpr uint32_t Dialog4 = 5;
constexpr uint32_t NativeDialog = 6;
}  // namespace Layer

namespace Base {
constexpr uint32_t DefaultState = 0x00000000;
constexpr uint32_t StartupState = 0x008EB146;
constexpr uint32_t WorldMapState = 0x008EB147;
constexpr uint32_t GameplayState = 0x008EB144;
constexpr uint32_t CoverPageState = 0x008EB145;
constexpr uint32_t DentistMiniGameState = 0x008EB14A;
constexpr uint32_t FacePaintingMiniGameState = 0x008EB14B;
}  // namespace Base

namespace CharacterTray {
constexpr uint32_t DefaultState = 0x01000000;
constexpr uint32_t CharacterTrayState = 0x016B2E40;
}  // namespace CharacterTray

namespace Dialog {
constexpr uint32_t DefaultState = 0x02000000;
constexpr uint32_t SettingsState = 0x0235B99F;
constexpr uint32_t CharacterSelectorState = 0x0235B9A0;
constexpr uint32_t BuilderState = 0x0235B9A1;
constexpr uint32_t IapShopState = 0x0235B9A2;
}  // namespace Dialog

namespace Dialog2 {
constexpr uint32_t DefaultState = 0x03000000;
constexpr uint32_t CharacterCustomizationState = 0x034F18A1;
constexpr uint32_t LoadingState = 0x03A7A406;
}  // namespace Dialog2

namespace Dialog3 {
constexpr uint32_t DefaultState = 0x04000000;
constexpr uint32_t IapPackDetailedState = 0x044D7866;
constexpr uint32_t SubscriptionPageState = 0x04F4ED01;
}  // namespace Dialog3

namespace Dialog4 {
constexpr uint32_t DefaultState = 0x05000000;
constexpr uint32_t ParentalGateState = 0x05BEEA97;
constexpr uint32_t NoInternetState = 0x051775FC;
constexpr uint32_t IapPurchaseConfirmState = 0x050DD3CD;
constexpr uint32_t SaveShareState = 0x05665F32;
constexpr uint32_t GiftCodeInputState = 0x0521182B;
constexpr uint32_t WelcomeGiftClaimState = 0x0579A390;
constexpr uint32_t SubscriptionActivatedState = 0x05700161;
constexpr uint32_t PopupState = 0x05C88CC6;
constexpr uint32_t GiftCodeClaimedState = 0x058345BF;
constexpr uint32_t VideoErrorPopupState = 0x05DBD124;
}  // namespace Dialog4

namespace NativeDialog {
constexpr uint32_t DefaultState = 0x06000000;
constexpr uint32_t UserSupportState = 0x06250598;
constexpr uint32_t VideoAdNativeDialogState = 0x06250597;
constexpr uint32_t InterstitialNativeDialogState = 0x06250596;
constexpr uint32_t RateThisAppNativeDialogState = 0x06250595;
}  // namespace NativeDialog

}  // namespace Corvane::World::SceneSM
