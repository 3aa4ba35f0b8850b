/*
 * Asks the audio plugin for the sample rate on each call, but keeps its first answer about the
 * microphone, even a no.
 */
#include "game/media/talkback/TalkBackSettings.h"

#include "game/platform/plugins/AppPlugin.h"

namespace Corvane::World {

bool TalkBackSettings::GetListeningEnabled() {
  if (!MicAvailableCached) MicAvailableCached = Enterprise::AudioPlugin::IsMicrophoneAvailable();
  return *MicAvailableCached;
}

int TalkBackSettings::GetSampleRate() const { return Enterprise::AudioPlugin::GetMicrophoneSampleRate(); }

REGISTER(TalkBackSettings)

}  // namespace Corvane::World
