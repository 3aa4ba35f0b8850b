/*
 * Keeps the enabled listeners in the order of their enabling and connects the tap of the last one
 * to the mixdown. SetTap, Enabled and Disabled each reconnect, since each can change which tap has
 * to run.
 */
#include "engine/audio/AudioListener.h"

#include "engine/audio/Audio.h"
#include "engine/audio/Mixdown.h"
#include "engine/core/Frame.h"

namespace Engine {
namespace {

std::vector<Ref<AudioListener>> enabledListeners;

}  // namespace

Ref<AudioListener> AudioListener::GetHeard() { return enabledListeners.empty() ? nullptr : enabledListeners.back(); }

void AudioListener::SetTap(AudioTap tap) {
  _tap = std::move(tap);
  ConnectTap();
}

void AudioListener::Enabled() {
  enabledListeners.push_back(this);
  ConnectTap();
}

void AudioListener::Disabled() {
  std::erase(enabledListeners, Ref(this));
  ConnectTap();
}

void AudioListener::ConnectTap() {
  const Ref<AudioListener> heard = GetHeard();
  Audio::GetMixdown().SetTap(heard ? heard->_tap : nullptr);
}

REGISTER(AudioListener)
ON_RESET(Engine, [] { enabledListeners.clear(); })

}  // namespace Engine
