/*
 * Feeds TalkBackHandler a made-up microphone and follows it from listening through conversion to
 * talking. The booth defines the platform's audio service, which hands out a tone whose loudness
 * each test sets over time, and writes the handler's callbacks into a story in the order they
 * come. The tests compare that story with the recorded length and, in one case, with the pitch
 * that is heard.
 */
#include <functional>
#include <numbers>

#include "game/media/talkback/AudioProcessors.h"
#include "game/media/talkback/TalkBackHandler.h"
#include "game/media/talkback/TalkBackSettings.h"
#include "tests/support/Ears.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"
#include "tests/support/TestPhone.h"

namespace TalkBackTest {

using namespace Engine;
using namespace Corvane::World;
using namespace Testing;

/// A handler whose microphone hears a tone, at the level that `Level` says for each second since it was first asked.
struct Booth {
  static constexpr int Rate = 24000;

  explicit Booth(std::function<float(double)> level) : Level(std::move(level)) {
    StartPlugins();
    Native::Service& audio = Native::Phone::Get().Provide("getAudioManager");
    audio.DefineConstant("getMicrophoneSampleRate", Rate);
    for (const char* question : {"isMicrophoneAvailable", "isMicrophoneAcquired"}) audio.DefineConstant(question, true);
    audio.Define("getData", [this] {
      // One call gives a sixtieth of a second of sound, 400 samples. Time moves on only with the
      // samples, so the level follows what was recorded, not the clock.
      List<float> samples;
      for (int i = 0; i < Rate / 60; ++i, Time += 1.0 / Rate)
        samples.Add(Level(Time) * std::sin(Time * 300 * 2 * std::numbers::pi));
      return samples;
    });
    Handler->CallbackRecordingStarted.Add([this] { Story += "started "; }).Keep();
    Handler->CallbackRecordingStopped.Add([this](float) { Story += "ready "; }).Keep();
    Handler->CallbackTalkingStopped.Add([this](bool isCut) { Story += isCut ? "interrupted " : "said "; }).Keep();
  }

  // Init comes here and not in the constructor, so that a test can change the settings first.
  void Listen(double seconds) {
    Handler->Init();
    Handler->TryStartListening();
    Wait(seconds);
  }

  std::function<float(double)> Level;
  double Time = 0;
  std::string Story;
  // Built by its initialiser, before the constructor's body defines the microphone service, so
  // building it must not need that service.
  Ref<TalkBackHandler> Handler = Build(R"({"components": [
      {"is": "TalkBackSettings", "maxRecordingTime": 3}, {"is": "MicrophoneHandler", "talkBackSettings": "#"},
      {"is": "TalkBackHandler", "talkBackSettings": "#", "microphoneHandler": "#"}]})")
                                     ->GetComponent<TalkBackHandler>();
};

float OneSecondOfSpeech(double time) { return time > 0.5 && time < 1.5 ? 0.4f : 0.005f; }

TEST("what is said comes back as long as it was, at the pitch of the settings") {
  for (const float pitch : {1.5f, 0.8f}) {
    const Ears ears;
    Booth booth(OneSecondOfSpeech);
    booth.Handler->GetTalkBackSettings()->Pitch = pitch;
    booth.Listen(2.5);
    REQUIRE(booth.Story == "started ready ");
    // One second of speech and about half a second around it. The range is the same for both
    // pitches: pitch must not change the length.
    CHECK(booth.Handler->GetLength() == Near{1.55, 0.1});
    CHECK(booth.Handler->GetTalkFrame(0.5).Volume > 0.2);

    booth.Handler->StartTalking();
    Wait(0.5);
    CHECK(booth.Handler->GetTalkPosition() == Near{0.35, 0.05});
    Wait(0.8);
    CHECK(booth.Handler->GetTalkPosition() == 0);
    Wait(0.5);
    CHECK(booth.Story == "started ready said ");
    // Listening took 2.5 s, so this window lies within the talk. The tone of 300 Hz should come
    // back at 450 and 240 Hz.
    CHECK(TalkBackHandler::CalculateZeroCrossingFrequency(44100, ears.Between(2.7, 3.2)) == Near{300 * pitch, 6});
  }
}

TEST("a noisy room and a click are no speech, and a voice that never rests is cut at the limit") {
  const std::pair<std::function<float(double)>, const char*> cases[] = {
      {[](double) { return 0.4f; }, ""},
      {[](double time) { return time > 1 && time < 1.0005 ? 0.9f : 0; }, ""},
      {[](double time) { return time > 0.5 ? 0.4f : 0; }, "started ready "}};
  for (const auto& [level, story] : cases) {
    Booth booth(level);
    booth.Listen(4);
    CHECK(booth.Story == story);
    // A story that is not empty means a full recording of 3 s; otherwise nothing may have been
    // kept.
    CHECK(booth.Handler->GetLength() == Near{*story ? 3.0 : 0.0, 0.02});
    booth.Handler->Stop();
  }
}

TEST("a conversion that fails is told as an interruption, and listening can begin again") {
  struct Failing : SimpleAudioProcessor {
    int ProcessSound(std::span<const float> input, std::span<float> output, bool isLast) override {
      // Throws on the first call only and works from then on, so the same processor serves the
      // second attempt.
      if (std::exchange(Fails, false)) throw Error("The voice broke");
      return SimpleAudioProcessor::ProcessSound(input, output, isLast);
    }
    bool Fails = true;
  };
  Booth booth(OneSecondOfSpeech);
  booth.Handler->GetTalkBackSettings()->AudioProcessor = std::make_shared<Failing>();
  booth.Listen(2.5);
  CHECK(booth.Story == "started interrupted ");
  TakeErrors();

  // Winds the tone back; otherwise the second of speech would already be over. Init is not
  // repeated, as the handler has to be ready again by itself.
  booth.Time = 0;
  booth.Handler->TryStartListening();
  Wait(2.5);
  CHECK(booth.Story == "started interrupted started ready ");
}

}  // namespace TalkBackTest
