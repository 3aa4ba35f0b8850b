#include "native/screens/PhoneAd.h"

#include "engine/core/Clock.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"

namespace Native {

Task<bool> PhoneAd::Play(const std::string& notice, float seconds, bool isRewarded) {
  const Ref<PhoneAd> ad = Open<PhoneAd>("phone/ad");
  ad->_notice->SetText(notice);
  ad->_seconds = seconds;
  ad->_reward->SetActive(isRewarded);
  return ad->_end.GetTask();
}

void PhoneAd::Update() {
  _shownSeconds += std::min(Clock::GetUnscaledDeltaTime(), Clock::MaximumDeltaTime);
  if (_shownSeconds >= _seconds) return Close(true);
  _barFill->SetAnchorMax({_shownSeconds / _seconds, 1});
}

void PhoneAd::Close(bool wasWatched) {
  Destroy(GetOwner());
  _end.TrySetResult(wasWatched);
}

REGISTER(PhoneAd, &PhoneAd::Close)

}  // namespace Native
