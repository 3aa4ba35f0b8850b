/*
 * Checks the talkback game, in which a character repeats what the player says. Home supplies a
 * false microphone and leads the controller through its round: Listening, Recording once a tone is
 * heard, Talking after it falls silent, then Listening again. The tests about mouths alone use a
 * PlayRoom and start the animation directly. Two tests change the shared catalogue of mouth shapes
 * and have to put it back.
 */
#include <numbers>
#include <set>

#include "engine/graphics/Material.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Texture.h"
#include "game/Gameplay/characters/CharacterTalkbackComponent.h"
#include "game/data/characters/TalkbackMouthShapesCatalog.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/managers/progression/FtueManager.h"
#include "game/media/talkback/TalkBackHandler.h"
#include "game/media/talkback/TalkBackSettings.h"
#include "game/presentation/WorldAudioManager.h"
#include "game/screens/actions/CharacterActionsAndEmojisController.h"
#include "game/screens/talkback/TalkbackController.h"
#include "tests/game/Gameplay/characters/Acting.h"
#include "tests/support/Town.h"

namespace Testing::TalkbackTest {

using enum TalkbackState;

Ref<CharacterTalkbackComponent> TalkbackOf(Prop character) {
  return character->GetCharacterPropComponent()->GetCharacterTalkbackComponent();
}

// The ordinary "Mouth" and "MouthTalking" are two renderers on the same face, and while the
// talking one shows the other has to be off.
Ref<MeshRenderer> MouthOf(Prop character, const std::string& name = "MouthTalking") {
  return character->GetTransform()->Find("Picture/Doll/Root/Hips/Body/Head/Face/" + name)->GetComponent<MeshRenderer>();
}

/// The pictures that its talking mouth shows within so many frames.
std::set<std::string> WatchMouth(Prop character, int frames) {
  std::set<std::string> shapes;
  // The mouth is looked at before the step, so a count of 1 judges the present frame. Repeated
  // pictures fall together in the set, and frames with the talking mouth switched off add nothing.
  for (int frame = 0; frame < frames; ++frame, Step()) {
    const Ref<MeshRenderer> mouth = MouthOf(character);
    if (mouth->IsEnabled()) shapes.insert(mouth->GetMaterial()->GetTexture("_MainTex")->GetName());
  }
  return shapes;
}

Ref<TalkbackMouthShapesCatalog> GetMouthShapes() { return CatalogIndex::Instance()->GetTalkbackMouthShapesCatalog(); }

/// The home, with a microphone that may be used and hears a tone while `IsSpeaking`.
struct Home : Town {
  static void Allow(Native::Phone& phone) {
    phone.Provide("getPermissions").Define("getPermissionState", [](Text) { return 1; });
  }

  // Allow is static because the base class receives it before the members of Home exist. The
  // permission is thus given before the town is entered.
  Home() : Town(Setup{.Prepare = &Allow}) {
    constexpr int rate = 24000;
    Native::Service& audio = Native::Phone::Get().Provide("getAudioManager");
    audio.DefineConstant("getDeviceVolume", 1.0f);
    audio.DefineConstant("getMicrophoneSampleRate", rate);
    for (const char* question : {"isMicrophoneAvailable", "isMicrophoneAcquired"}) audio.DefineConstant(question, true);
    audio.Define("getData", [this] {
      List<float> samples;
      // A call gives 24000 / 60 = 400 samples. The sine repeats after 80 of them, which is 300 Hz,
      // so a piece holds five whole waves and joins the next without a jump. When IsSpeaking is
      // false the product is silence.
      for (int i = 0; i < rate / 60; ++i) samples.Add(IsSpeaking * 0.4f * std::sin(i * std::numbers::pi / 40));
      return samples;
    });
    Enter(Town::Home);
    Controller = GetLocation()->GetComponentInChildren<TalkbackController>();
    Voice = GetLocation()->GetComponentInChildren<TalkBackHandler>();
  }

  Prop Choose(const std::string& id) const {
    const Prop character = Scene::Find("Character - " + id)->GetComponent<PropComponent>();
    // Raises the event directly in place of a touch on the character, so the listeners react as if
    // it had just been played with.
    GetLocation()->GetCharacterActionsAndEmojisController()->OnLastInteractedWithCharacterChanged.Raise(character);
    return character;
  }
  bool Reaches(TalkbackState state) const {
    // The state is compared before the first step, so one that is already reached costs no frame.
    // After 180 frames the wait is given up.
    for (int frames = 0; frames < 180 && Controller->GetCurrentTalkbackState() != state; ++frames) Step();
    return Controller->GetCurrentTalkbackState() == state;
  }
  void BeginToSpeak() {
    IsSpeaking = false;
    // The silence comes first so that the tone has a clear beginning, even if the microphone was
    // still hearing one.
    Wait(0.4);
    IsSpeaking = true;
    REQUIRE(Reaches(Recording));
  }
  // Talkback must already be switched on, or Recording is not reached and the test stops.
  // Afterwards the character has just begun to talk.
  void Say() {
    BeginToSpeak();
    Wait(0.3);
    IsSpeaking = false;
    REQUIRE(Reaches(Talking));
  }

  bool IsSpeaking = false;
  Ref<TalkbackController> Controller;
  Ref<TalkBackHandler> Voice;
};

TEST("every mouth talks on every body, in shapes that were drawn for that body") {
  PlayRoom room;
  const auto check = [](Prop character, const std::string& rig) {
    TalkbackOf(character)->StartTalkingAnimation();
    // Dressing must not bring the ordinary mouth back in the middle of a talk, which is what the
    // next checks look for.
    character->GetCharacterCustomizationComponent()->RefitWornOptions();  // as when it is dressed meanwhile
    const std::set<std::string> shapes = WatchMouth(character, 10);
    CHECK(!MouthOf(character, "Mouth")->IsEnabled());
    CHECK(shapes.size() == 2);
    for (const std::string& shape : shapes) CHECK(shape.find(rig + "-mouth-talk") != std::string::npos);
    TalkbackOf(character)->StopTalkingAnimation();
    CHECK((MouthOf(character, "Mouth")->IsEnabled() && !MouthOf(character)->IsEnabled()));
  };

  const auto& catalogs = CatalogIndex::Instance()->GetCharacterCustomization();
  for (const auto& [id, rig] : {std::pair("Amos", "big"), {"Mei", "mini"}, {"Bibi", "baby"}}) {
    const Prop character = PutCharacter(room, id);
    const auto looks = character->GetCharacterCustomizationComponent();
    int mouths = 0;
    for (const Ref<CharacterOption> option : catalogs.GetOptionCatalog()->GetEntries()) {
      if (option->GetGroup()->GetId() != "Mouth") continue;
      if (!option->GetIsDisplayable(looks->GetUnsavedCharacterRecipe()->GroupIdToSlot)) continue;
      INFO(rig, " ", option->GetId());
      looks->Equip(option);
      check(character, rig);
      ++mouths;
    }
    // Guards against filters that let nothing through, with which the loop would pass without
    // checking a mouth.
    CHECK(mouths > 1);
  }
}

TEST("a mouth with fewer than three shapes shows those that it has") {
  PlayRoom room;
  const Prop baby = PutCharacter(room, "Bibi");
  const Ref<TalkbackMouthShapesEntry> entry = GetMouthShapes()->GetEntry("MouthHappy");
  // Keeps the full list, since the entry belongs to the shared catalogue and would otherwise stay
  // shortened for whoever uses it next.
  const auto all = entry->MouthsWithWeightsMini;
  for (const size_t count : {2, 1}) {
    // The baby draws on the Mini shapes too, so shortening this list is enough to change what it
    // shows.
    entry->MouthsWithWeightsMini = {all[0]};
    if (count == 2) entry->MouthsWithWeightsMini.Add(all[1]);
    TalkbackOf(baby)->StartTalkingAnimation();
    CHECK(WatchMouth(baby, 30).size() == count);
  }
  entry->MouthsWithWeightsMini = all;
}

TEST("who talks may finish before the next one listens, and what is half said to another is dropped") {
  Home home;
  const Prop amos = home.Choose("Amos");
  home.Controller->OnTalkbackButtonClicked();
  home.Say();
  const Prop baby = home.Choose("Bibi");
  // The pitch is still that of Amos, who is talking. It changes to the baby's 1.8 only when
  // listening begins again.
  CHECK(home.Voice->GetTalkBackSettings()->Pitch == 1.1f);
  CHECK(WatchMouth(amos, 20).size() > 1);
  CHECK(home.Voice->IsTalking());

  REQUIRE(home.Reaches(Listening));
  CHECK(WatchMouth(amos, 1).empty());
  CHECK(home.Voice->GetTalkBackSettings()->Pitch == 1.8f);
  home.Say();
  CHECK(WatchMouth(baby, 20).size() > 1);
  // Twenty frames are enough for the baby to finish, while Amos was still talking after as many.
  // Both checks therefore lean on the pitch and on the length of what Say() records.
  CHECK(!home.Voice->IsTalking());

  REQUIRE(home.Reaches(Listening));
  home.BeginToSpeak();
  // The silence would end the recording and lead to Talking, as in Say(), if no other character
  // were chosen right after it.
  home.IsSpeaking = false;
  home.Choose("Amos");
  CHECK(!home.Reaches(Talking));
}

TEST("the world is hushed while it listens, the tutorial ends with the first answer, and muted effects keep it deaf") {
  Home home;
  const Ref<WorldAudioManager> audio = PresentationSystem::Instance()->GetWorldAudioManager();
  home.Choose("Amos");
  // The silent round has to come first, because the tutorial stays complete once an answer was
  // heard. In the second round the button also cuts off a voice that is still talking.
  for (const bool speaks : {false, true}) {
    home.Controller->OnTalkbackButtonClicked();
    CHECK(!audio->GetMusicEnabled());
    if (speaks) home.Say();
    home.Controller->OnTalkbackButtonClicked();
    CHECK((audio->GetMusicEnabled() && audio->GetSfxEnabled() && !home.Voice->IsTalking()));
    CHECK(home->GetFtueManager()->IsTalkbackTutorialComplete() == speaks);
  }

  audio->SetMixerSnapshot(true, false, 0);
  home.Controller->OnTalkbackButtonClicked();
  Wait(0.4);
  // The tone would start a recording if effects were on, but the controller must stay in its muted
  // state.
  home.IsSpeaking = true;
  Wait(0.4);
  CHECK(home.Controller->GetCurrentTalkbackState() == SfxMutedInSettings);
}

TEST("a character whose mouth has no shapes is reported, and is heard all the same") {
  Home home;
  const Ref<TalkbackMouthShapesEntry> entry = GetMouthShapes()->GetEntry("MouthHappy");
  // Empties the list that Amos's body uses and keeps the old one in a single step, to be put back
  // once he has begun to talk.
  const auto shapes = std::exchange(entry->MouthsWithWeightsGeneric, {});
  const Prop amos = home.Choose("Amos");
  amos->GetCharacterCustomizationComponent()->Equip(entry->SkinPartOption.As<CharacterOption>());
  home.Controller->OnTalkbackButtonClicked();
  home.Say();
  entry->MouthsWithWeightsGeneric = shapes;

  ExpectError("Can't find valid talkback mouth shapes for character Character - Amos (Amos)");
  CHECK(home.Voice->IsTalking());
  CHECK(MouthOf(amos, "Mouth")->IsEnabled());
  // The lack of shapes must not hold up the round: after the voice ends, the controller listens
  // again.
  CHECK(home.Reaches(Listening));
}

}  // namespace Testing::TalkbackTest
