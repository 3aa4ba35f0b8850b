/*
 * Checks the panel that offers a character's actions and emojis, with its previews and its
 * portrait, inside the home location. Home touches characters by raising pointer events on the
 * session's bus, puts props into hands and looks up parts of the panel by name. A touch gives the
 * panel its character; what that character holds or sits on then decides whether there are actions
 * to offer. Posted events are boiled down to a short string, and taking it starts a new one, so
 * each comparison covers what happened since the last.
 */
#include <sstream>

#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Sprite.h"
#include "engine/json/JsonValue.h"
#include "engine/ui/Image.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/touch/TouchEventData.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterOption.h"
#include "game/screens/actions/CharacterActionsAndEmojisController.h"
#include "game/screens/actions/previews/PreviewGenerator.h"
#include "game/screens/actions/previews/PropUiPreview.h"
#include "tests/game/Gameplay/characters/Acting.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/Town.h"

namespace Testing::PanelTest {

struct Home : Town {
  Home() { Enter(Town::Home); }

  Ref<CharacterActionsAndEmojisController> GetPanel() const {
    return GetLocation()->GetCharacterActionsAndEmojisController();
  }
  /// A part of the panel by its name, wherever that has put it.
  Ref<SceneObject> Part(const std::string& name) const {
    for (Ref<Transform> part : GetPanel()->GetComponentsInChildren<Transform>(Inactive::Include)) {
      if (part->GetName() == name) return part->GetOwner();
    }
    return nullptr;
  }
  // False both for a part that doesn't exist and for one that is hidden itself or by a parent.
  bool Shows(const std::string& name) const { return Part(name) && Part(name)->IsActiveInHierarchy(); }

  Prop Find(const std::string& id) const {
    // Inactive props are passed over here, unlike in Part, so a hidden one gives null.
    for (Prop prop : GetSession()->GetMap()->GetComponentsInChildren<PropComponent>()) {
      if (prop->GetId() == id) return prop;
    }
    return nullptr;
  }
  /// Wherever it is in the house.
  void Touch(const std::string& id, float seconds = 0) const {
    const auto touch = MakeShared<TouchEventData>(MakeShared<PointerData>(), Vector3());
    // Raised on the bus directly, so the prop needn't be in view. Down and up carry the same
    // touch, and the seconds between them decide whether it is a tap or a long press.
    GetSession()->GetGameEventBus()->OnPropPointerDown.Raise(Find(id), touch);
    Wait(seconds);
    GetSession()->GetGameEventBus()->OnPropPointerUp.Raise(Find(id), touch);
    Wait(0.5f);
  }
  void Hand(const std::string& holder, Prop prop) const {
    const Ref<PropParent> hand = ActionsOf(Find(holder))->GetRightHandSurface();
    hand->ForceAddChild(prop, hand->GetTransform()->GetPosition(), false);
    Wait(0.5f);
  }

  /// "actions open button, emojis Love, "
  std::string TakeEvents() {
    std::string summary;
    std::istringstream lines(_events.Take());
    for (std::string line; std::getline(lines, line);) {
      const JsonValue event = JsonValue::Parse(line);
      const std::string group = event.At("gid").AsString();
      // Events of other groups are dropped, so that unrelated ones can't upset the expected
      // strings.
      if (group != "actions" && group != "emojis") continue;
      summary += group + " " + event.At("p2").AsString();
      // The field p5 is optional and adds its word only where it is present. Each event closes
      // with a comma and a blank, which is why the expected strings end that way.
      summary += (event.Find("p5") ? " " + event.At("p5").AsString() : "") + ", ";
    }
    return summary;
  }

 private:
  PostedEvents _events;
};

TEST("a quick tap ends on the emojis and a long press doesn't; the buttons switch and shut, and so does the time") {
  Home home;
  CHECK(!home.Shows("Frame"));
  home.Touch("Amos", 0.3f);
  CHECK(home.Shows("Big"));
  CHECK(home.GetPanel()->IsCollapsed());
  CHECK(home.TakeEvents() == "");

  home.Touch("Runa");  // the sofa offers an action
  // The actions open first because there is one to offer, and the end of the tap then moves on to
  // the emojis by itself, hence "auto" and three events.
  CHECK(home.TakeEvents() ==
        "actions open character-interaction, actions close auto, emojis open character-interaction, ");
  CHECK((home.Shows("Love") && !home.Shows("Lounge")));
  home.Touch("Runa");
  CHECK(home.TakeEvents() == "");

  home.GetPanel()->OnSmallButtonPressed();
  Step();
  // A second press one frame later falls into the running switch and must be ignored; otherwise
  // the emojis would be opened again and more events posted.
  home.GetPanel()->OnSmallButtonPressed();
  Wait(0.5f);
  CHECK(home.TakeEvents() == "emojis close button, actions open button, ");
  CHECK((home.Shows("Lounge") && !home.Shows("Wave") && !home.Shows("Love")));

  // Tapping an action starts the countdown anew. The panel is still open 8 + 9 seconds after the
  // wait began, and shuts between 9 and 10.5 seconds after the tap. Shutting by time posts
  // nothing.
  Wait(8);
  home.Tap("Lounge");
  CHECK(DoingOf(home.Find("Runa")) == "Lounge");
  CHECK(home.TakeEvents() == "actions Lounge Sofa, ");
  Wait(9);
  CHECK(!home.GetPanel()->IsCollapsed());
  Wait(1.5f);
  CHECK((home.GetPanel()->IsCollapsed() && !home.Shows("Small") && !home.Shows("Lounge")));
  CHECK(home.TakeEvents() == "");

  home.Tap("Big");
  Wait(1);
  CHECK((home.Shows("Small") && home.Shows("Lounge")));
  CHECK(home.TakeEvents() == "actions open button, ");
}

TEST("the panel shuts when nothing is left to do, and goes with its character") {
  Home home;
  home.Touch("Amos");
  const Prop amos = home.Find("Amos");
  home.Hand("Amos", home.Find("Trumpet"));
  // Only the end is compared, since the touch itself has posted events before these.
  CHECK(home.TakeEvents().ends_with("emojis close auto, actions open character-interaction, "));
  CHECK((home.Shows("Wave") && home.Shows("MakeMusic")));

  home.GetSession()->GetPropLifeTimeUtils()->Despawn(home.Find("Trumpet"));
  // With the trumpet gone and Amos moved off his place to the bench, neither hand nor seat offers
  // an action. The panel must then shut and not fall back to the emojis.
  PartOf<PropParent>(home.Find("TvBench"), "Top/Line")->ForceAddChild(amos, {13, -1, 0}, false);
  Wait(0.5f);
  CHECK(home.TakeEvents() == "actions close auto, ");
  CHECK((home.GetPanel()->IsCollapsed() && !home.Shows("Small")));

  // The whole test runs once for each way of leaving. After both, the panel must still serve the
  // next character.
  SUBCASE("into the tray") { amos->GetCharacterPropComponent()->MoveToTray(); }
  SUBCASE("for good") { home.GetSession()->GetPropLifeTimeUtils()->Despawn(amos); }
  Wait(0.5f);
  CHECK(!home.Shows("Frame"));
  home.Touch("Hedda");
  CHECK(home.Shows("Love"));
}

TEST("what alone offers actions is shown: a picture, its layers, a baby or a pet") {
  Home home;
  const Shared<PropLifeTimeUtils> life = home.GetSession()->GetPropLifeTimeUtils();
  // On the bench no seat adds an action, so what is in the hand decides alone.
  PartOf<PropParent>(home.Find("TvBench"), "Top/Line")->ForceAddChild(home.Find("Amos"), {13, -1, 0}, false);
  home.Touch("Amos");

  const std::pair<Prop, std::string> cases[] = {{home.Find("Trumpet"), "Symbol"},
                                                {home.Find("Ball"), "Layers"},
                                                {home.Find("Bibi"), "HeldBaby"},
                                                {life->Spawn(Town::GetEntry("Hamster")), "HeldPet"}};
  for (const auto& [prop, preview] : cases) {
    INFO(preview);
    home.Hand("Amos", prop);
    // The other previews must be hidden too, which also shows that the one from the round before
    // was cleared away.
    for (const auto& other : cases) CHECK(home.Shows(other.second) == (other.second == preview));
    CHECK(home.Part(preview)->GetTransform()->IsChildOf(home.Part("Big")->GetTransform()));
    if (preview == "Layers") CHECK(home.Shows("First"));
    // Empties the hand for the next round.
    life->Despawn(prop);
  }
  Step();
  // Inactive ones are searched as well, so a pet left hidden inside the preview would be noticed.
  CHECK(!home.Part("HeldPet")->GetComponentInChildren<PropComponent>(Inactive::Include));
}

TEST("a portrait keeps one copy for each body, and is filmed only until it has been drawn") {
  Home home;
  const Ref<SceneObject> portrait = home.Part("Portrait");
  const Ref<Camera> camera = portrait->GetComponentInChildren<Camera>();
  // Draws the portrait by hand and gives the colour of one pixel on the face. The camera must be
  // on before it draws and off a frame later, so this works only after a touch that calls for a
  // new picture.
  const auto colorOfFace = [&] {
    CHECK(camera->IsEnabled());
    camera->Render();
    Step();
    CHECK(!camera->IsEnabled());
    return camera->GetTargetTexture()->ReadPixels().Get(160, 165);
  };

  home.Touch("Amos");
  const auto amos = colorOfFace();
  home.Touch("Bibi");
  home.Touch("Hedda");
  CHECK(colorOfFace() != amos);
  home.Touch("Amos");
  // Coming back must give the first colour again, even if the copy has served another character in
  // between.
  CHECK(colorOfFace() == amos);
  // Three characters leave two copies behind, so two of them share a body, and just the one in use
  // is active.
  CHECK(portrait->GetComponentsInChildren<CharacterPropComponent>(Inactive::Include).Count() == 2);
  CHECK(portrait->GetComponentsInChildren<CharacterPropComponent>().Count() == 1);

  // A button that is squeezed flat has nothing to film.
  portrait->GetTransform()->SetLocalScale({1, 0, 1});
  Step();
  CHECK(!camera->IsEnabled());
}

TEST("a portrait follows a change of hair colour and of hats") {
  Home home;
  home.Touch("Kito");
  const auto kito = home.Find("Kito")->GetCharacterCustomizationComponent();
  // Fetched once and used to the end, so the changes have to reach this very copy.
  const auto copy = home.Part("Portrait")->GetComponentInChildren<CharacterCustomizationComponent>();
  const auto portrayed = [&](const char* groupId) {
    // The copy gets one frame to follow. A group without a slot gives null, which is how the
    // dropped hat shows below.
    Step();
    return copy->GetUnsavedCharacterRecipe()->GroupIdToSlot.GetOrDefault(groupId);
  };

  kito->ApplyColorVariationData(CharacterRecipe::GetOptionDefinition("HairLong")->GetGroup(), nullptr, 7);
  CHECK(portrayed("Hair")->ColorVariationIndex == 7);
  const Ref<CharacterOption> woolly = CharacterRecipe::GetOptionDefinition("HatWoolly");
  kito->Equip(woolly);
  CHECK(portrayed("Hat")->OptionDefinitionId == "HatWoolly");
  kito->Drop({woolly->GetGroup()});
  CHECK(!portrayed("Hat"));
  // Besides the recipe's slot, the worn parts themselves have to be gone from the copy.
  CHECK(copy->GetSkinPartComponentsWearing(woolly->GetGroup()).IsEmpty());
}

TEST("a prop's preview shows at once what it was asked for last, and again when it comes back") {
  Home home;
  home.Touch("Amos");
  const Ref<PropUiPreview> preview = home.Part("Layers")->GetComponent<PropUiPreview>();
  const auto shown = [&] { return home.Part("First")->GetComponent<Image>()->GetSprite()->GetName(); };
  // Amos holds nothing that calls for this preview, so it is switched on by hand.
  preview->GetOwner()->SetActive(true);

  preview->Initialize(nullptr, Town::GetEntry("Ball"), 200, nullptr);
  // No frame has passed since Initialize, so the sprite must be there without a waiting sign.
  CHECK((!home.Shows("Waiting") && home.Shows("First") && !home.Shows("Second")));
  CHECK(home.Part("First")->GetComponent<Image>()->GetRect().Width == doctest::Approx(164));

  preview->Initialize(nullptr, Town::GetEntry("Teddy"), 200, nullptr);
  CHECK_MESSAGE(shown().find("teddy") != std::string::npos, shown());
  // Hiding and showing must keep the second request and not return to the ball.
  preview->GetOwner()->SetActive(false);
  Wait(0.5f);
  preview->GetOwner()->SetActive(true);
  CHECK_MESSAGE(shown().find("teddy") != std::string::npos, shown());
}

}  // namespace Testing::PanelTest
