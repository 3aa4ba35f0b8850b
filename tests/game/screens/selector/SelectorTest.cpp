#include "tests/game/screens/creator/Studio.h"

#include <map>
#include <regex>

#include "engine/assets/AssetReference.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Format.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/remote/BackendConfiguration.h"
#include "game/data/remote/IapListing.h"
#include "game/data/saved/AbTestData.h"
#include "game/managers/progression/FtueManager.h"
#include "game/screens/selector/CharacterSelectorParts.h"
#include "game/screens/selector/CharacterSelectorState.h"
#include "game/screens/selector/CharacterSelectorStateData.h"
#include "game/screens/shop/tiles/IapShopSubscriptionView.h"

namespace SelectorTest {

using namespace Testing;
using Flow = CharacterSelectorStateData::Flow;

/// The selector over the world map, with a store that sells every pack. Three of its eight slots are the leads'.
struct Theatre : Studio {
  Theatre()
      : Studio(
            Setup{.Configuration = Assets::Load<TextAsset>("phone/server")->GetText(), .StoreGroup = WithoutVideos}) {
    LetStoreAnswer();
    Current::UserData()->SubscriptionAbTestData->_subscriptionAbTestType = "A";
  }

  /// One of the player's, who looks like Mei.
  static void Add(const std::string& id, double createdAtSeconds) {
    const auto saved = FromJson<Shared<SavedProp>>(ToJson(Current::UserData()->Characters["Mei"]));
    saved->CharacterCustomization->CharacterRecipe->CreatedByUser = true;
    saved->CharacterCustomization->CharacterRecipe->CreatedAt = TimeSpan::FromSeconds(createdAtSeconds);
    Current::UserData()->Characters.Set(id, saved);
  }
  static void List(std::vector<Text> suffixes) {
    for (const auto listing : Current::Section(&ConfigQ::_iapConfiguration)->_storeIapListings) {
      if (listing->_iapStoreListingType != IapStoreListingType::MiniStoreCharacterSelector) continue;
      listing->_iapListingEntries.Clear();
      for (const Text& suffix : suffixes) {
        listing->_iapListingEntries.Add(MakeShared<IapListingEntry>());
        listing->_iapListingEntries.Last()->_iapSuffix = suffix;
      }
    }
  }

  void Ask(Flow flow = Flow::Default, const Text& id = nullptr) {
    GetFront()->QueueStateChange(SceneSM::Dialog::CharacterSelectorState,
                                 MakeShared<CharacterSelectorStateData>(flow, id));
  }
  void Open(Flow flow = Flow::Default, const Text& id = nullptr) {
    Ask(flow, id);
    Settle();
    Step();
  }
  void Press(std::string_view path) {
    Tap(path);
    Settle();
    Step();
  }

  Ref<BaseState> GetSelector() const { return Scene::FindComponents<CharacterSelectorState>().First(); }
  Vector2 OnScreen(Ref<Component> part, int camera) const {
    return GetSelector()->GetCameraStack()[camera]->WorldToScreenPoint(part->GetTransform()->GetPosition());
  }
  Vector2 GetBelly(const std::string& id) const {
    return OnScreen(Scene::Find("Cast/Character - " + id)->GetTransform(), 0) + Vector2(0, 60);
  }
  void Touch(Vector2 point) {
    const int finger = InputFeed::PressFinger(point);
    Step();
    Lift(finger);
  }

  /// From left to right. "-" follows whoever has a delete button below; "+" is a free slot, "*" one that glitters.
  std::string GetRow() const {
    std::map<float, std::string> places;
    const Ref<BaseState> screen = GetSelector();
    for (const auto character : screen->GetComponentsInChildren<CharacterPropComponent>()) {
      const float x = OnScreen(character, 0).x;
      places[x] = *character->GetCharacterId();
      for (const auto button : screen->GetComponentsInChildren<DeleteCharacterButton>()) {
        if (button->GetCharacterId() == places[x] && std::abs(OnScreen(button, 1).x - x) < 1) places[x] += "-";
      }
    }
    for (const auto slot : screen->GetComponentsInChildren<CharacterSelectorAddCharacterComponent>())
      places[OnScreen(slot, 0).x] = slot->GetComponentsInChildren<ParticleSystem>()[0]->IsEmitting() ? "*" : "+";

    std::string row;
    for (const auto& [x, name] : places) row += (row.empty() ? "" : " ") + name;
    return row;
  }
  std::string GetTiles() const {
    std::string tiles;
    for (const auto tile : GetSelector()->GetComponentsInChildren<IapPackView>())
      tiles += *tile->GetIapOfferData()->_worldIapPack->SuffixId + " ";
    for (const auto view : GetSelector()->GetComponentsInChildren<IapShopSubscriptionView>())
      tiles += view->GetName().starts_with("Big") ? "CLUB " : "club ";
    return tiles;
  }
  /// "new" or the id of the character in the creator; empty while the selector is in front.
  std::string GetEdited() const {
    if (GetFrontName() == "CharacterSelectorState") return "";
    const auto data = GetFront()->GetStateData<CharacterCustomizationStateData>();
    REQUIRE(data);
    return data->IsNewCharacter ? "new" : *data->Id;
  }
  /// By the tray's button, which is no part of a canvas.
  void AddFromTray() {
    Wait(0.5);
    Touch(GetCamera()->WorldToScreenPoint(Scene::Find("AddCharacter/Picture")->GetTransform()->GetPosition()));
    Wait(0.2);
    Settle();
    REQUIRE(GetEdited() == "new");
  }
  void EnterHomeWithOpenTray() {
    (*this)->GetFtueManager()->FinishCharacterCreatorTutorial();
    (*this)->GetFtueManager()->FinishCharacterTrayTutorial();
    Enter(Home);
    if (GetFrontName() == "GameplayState") Press("Buttons/Tray");
  }
  void AskToDelete(const Text& id) {
    for (const auto button : GetSelector()->GetComponentsInChildren<DeleteCharacterButton>()) {
      if (button->GetCharacterId() == id) Touch(OnScreen(button, 1));
    }
    Settle();
    REQUIRE(GetFrontName() == "PopupState");
  }
  std::string TakeOfferEvents() {
    std::string events = TestOffers::Summarize(Events.Take(), "iap-item");
    return std::regex_replace(
        events, std::regex(R"(\S*klwworld\.| CharacterSelectorState| in MiniStoreCharacterSelector)"), "");
  }
};

TEST("the leads stand first, then the player's by age, and a new one is the last") {
  Theatre theatre;
  Theatre::Add("Young", -1);
  Theatre::Add("Old", -2);
  const auto characters = Current::UserData()->Characters;
  std::swap(*characters["Osvald"], *characters["Zola"]);
  theatre.Open();
  CHECK(theatre.GetRow() == "Zola Imani Osvald Old- Young- + + +");

  theatre.Press("Create");
  const Text id = theatre.GetFront()->GetStateData<CharacterCustomizationStateData>()->Id;
  theatre.Close();
  Step();
  CHECK(theatre.GetRow() == "Zola Imani Osvald Old- Young- " + *id + "- + +");

  CharacterSelectorState::DebugEnableUnlimitedCharacters = true;
  theatre.Close();
  theatre.Open();
  CHECK(theatre.GetRow().ends_with("- +"));
}

TEST("a swipe over a character scrolls, two fingers open the creator once, and none before the curtain is open") {
  Theatre theatre;
  theatre.Open();
  const Vector2 start = theatre.GetBelly("Zola");
  const int finger = InputFeed::PressFinger(start);
  for (int i = 0; i < 30; ++i) {
    Step();
    InputFeed::MoveFinger(finger, start + Vector2(std::min(i, 15) * 8.0f, 0));
  }
  Theatre::Lift(finger);
  theatre.Settle();
  CHECK(theatre.GetEdited() == "");
  CHECK(theatre.GetBelly("Zola").x == doctest::Approx(start.x + 120).epsilon(0.02));

  const int one = InputFeed::PressFinger(theatre.GetBelly("Zola"));
  const int other = InputFeed::PressFinger(theatre.GetBelly("Imani"));
  Step();
  InputFeed::LiftFinger(one);
  Theatre::Lift(other);
  theatre.Settle();
  REQUIRE(theatre.GetEdited() != "");
  theatre.Close();
  CHECK(theatre.GetEdited() == "");

  theatre.Close();
  theatre.Ask();
  Wait(0.5);
  REQUIRE(theatre.GetSelector()->IsInTransitionIn());
  for (int i = 0; i < 2; ++i) theatre.Touch(theatre.GetBelly("Zola"));
  theatre.Settle();
  CHECK(theatre.GetEdited() == "");
}

TEST("the map's buttons take no fingers through the stage") {
  Theatre theatre;
  const Ref<Canvas> below = theatre.GetWorldMap()->GetCanvases()[0];
  theatre.Open();
  CHECK(!below->IsEnabled());
  theatre.Close();
  CHECK(below->IsEnabled());
}

TEST("each flow opens the creator on the right character, or stays in the row") {
  struct Case {
    const char* Name;
    Flow Asked;
    int Own;
    const char* Edited;
  };
  Theatre theatre;
  const auto characters = Current::UserData()->Characters;
  const List<std::string> shipped = characters.Keys();
  for (const Case& test : {Case{"look", Flow::Default, 0, ""},
                           {"add", Flow::TryAddNewCharacter, 4, "new"},
                           {"add when full", Flow::TryAddNewCharacter, 5, ""},
                           {"link", Flow::AddOrEditCharacter, 4, "new"},
                           {"link when full", Flow::AddOrEditCharacter, 5, "Own0"},
                           {"back from the shop", Flow::CustomizeCharacter, 2, "Own1"},
                           {"back to one who is gone", Flow::CustomizeCharacter, 1, ""}}) {
    INFO(std::string(test.Name));
    for (int i = 0; i < test.Own; ++i) Theatre::Add(Format("Own{0}", i), i);
    theatre.Open(test.Asked, "Own1");
    CHECK(theatre.GetEdited() == test.Edited);

    if (theatre.GetEdited() != "") theatre.Close();
    theatre.Close();
    for (const std::string& id : characters.Keys()) {
      if (!shipped.Contains(id)) characters.Remove(id);
    }
  }

  INFO("link when the leads fill every slot");
  for (int i = 0; i < 5; ++i) characters.Set(Format("Lead{0}", i), characters["Zola"]);
  theatre.Open(Flow::AddOrEditCharacter);
  CHECK(theatre.GetEdited() == "");
  CHECK(theatre.GetRow().ends_with("Lead4"));
}

TEST("deleting asks first, closes the row and frees the slot") {
  Theatre theatre;
  Theatre::Add("Ann", -3);
  Theatre::Add("Bob", -2);
  Theatre::Add("Cat", -1);
  theatre.Open();
  theatre.AskToDelete("Bob");
  theatre.Press("PopupClose");
  CHECK(theatre.GetRow() == "Osvald Imani Zola Ann- Bob- Cat- + +");

  theatre.AskToDelete("Bob");
  theatre.Press("PopupAccept");
  CHECK(theatre.GetRow() == "Osvald Imani Zola Ann- Cat- + + +");
  CHECK(TestOffers::Summarize(theatre.Events.Take(), "character-selector") == "delete Bob\n");
  theatre.Restart();
  CHECK(!Studio::Saved("Bob"));
  CHECK(Studio::Saved("Cat"));
}

TEST("over a place, what is made, changed and deleted shows in its tray") {
  Theatre theatre;
  Theatre::Add("Ann", -2);
  Theatre::Add("Bob", -1);
  theatre.EnterHomeWithOpenTray();
  theatre.AddFromTray();
  const Text id = theatre.GetFront()->GetStateData<CharacterCustomizationStateData>()->Id;
  theatre.Close();
  Step();
  theatre.AskToDelete("Bob");
  theatre.Press("PopupAccept");
  theatre.Touch(theatre.GetBelly(*id));
  theatre.Settle();
  theatre.Choose("Row/Baby");
  theatre.Close();
  theatre.Close();
  Wait(1);

  REQUIRE(theatre.GetFrontName() == "CharacterTrayState");
  std::map<float, std::string> seats;
  for (const auto character : Scene::Find("Seats")->GetComponentsInChildren<CharacterPropComponent>())
    seats[character->GetTransform()->GetPosition().x] = *character->GetCharacterId();
  std::string tray;
  for (const auto& [x, name] : seats) tray += name + " ";
  CHECK(tray == *id + " Ann Osvald Imani Zola Mei Finn ");
  CHECK(Studio::Describe(Studio::Saved(*id), "BodyHeight").starts_with("Baby"));

  // The place has saved it as a baby, with all that only babies have.
  theatre.AddFromTray();
  theatre.Close();
  Step();
  theatre.Touch(theatre.GetBelly(*id));
  theatre.Settle();
  theatre.Choose("Row/Big");
  theatre.Close();
  theatre.Close();
  CHECK(Scene::Find("Seats/Character - " + *id));
}

TEST("no baby and no pet is lost with whoever is deleted, or shrinks, while holding them") {
  for (const auto& [name, standsInRoom, isDeleted] : {std::tuple("deleted in the room", true, true),
                                                      {"deleted in the tray", false, true},
                                                      {"shrunk in the room", true, false},
                                                      {"shrunk in the tray", false, false}}) {
    SUBCASE(name) {
      Theatre theatre;
      Theatre::Add("Ann", -1);
      theatre.EnterHomeWithOpenTray();
      const auto find = [](const std::string& id) { return Scene::Find("Character - " + id); };
      const Ref<PropComponent> ann = find("Ann")->GetComponent<PropComponent>();
      const auto hold = [&](const char* hand, Ref<PropComponent> prop) {
        ann->GetTransform()->Find(hand)->RequireComponent<PropParent>()->ForceAddChildWithoutFalling(prop);
      };
      if (standsInRoom) theatre.GetSession()->GetGroundSurface()->ForceAddChild(ann, {9, -4, 0}, false);
      hold("LeftHand/LeftGrip", find("Finn")->GetComponent<PropComponent>());
      hold("RightHand/RightGrip", theatre.GetSession()->GetPropLifeTimeUtils()->Spawn(Town::GetEntry("Hamster")));

      theatre.AddFromTray();
      theatre.Close();
      Step();
      if (isDeleted) {
        theatre.AskToDelete("Ann");
        theatre.Press("PopupAccept");
      } else {
        theatre.Touch(theatre.GetBelly("Ann"));
        theatre.Settle();
        theatre.Choose("Row/Baby");
        theatre.Close();
      }
      theatre.Close();
      Wait(1);

      const auto checkWhoIsThere = [&] {
        CHECK(!find("Ann") == isDeleted);
        CHECK(find("Finn"));
        CHECK(Scene::Find("Hamster"));
      };
      checkWhoIsThere();

      INFO("on the next visit");
      theatre.Close();
      theatre.Leave();
      theatre.EnterHomeWithOpenTray();
      checkWhoIsThere();
    }
  }
}

TEST("the test group decides which offers hang above the row") {
  for (const auto& [group, tiles] :
       {std::pair("A", "winter_wear dress_up "), {"B", "dress_up club "}, {"C", "CLUB "}}) {
    SUBCASE(group) {
      Theatre theatre;
      Current::UserData()->SubscriptionAbTestData->_subscriptionAbTestType = group;
      Theatre::List({"space_suits", "winter_wear", "dress_up"});
      theatre.Open();
      CHECK(theatre.GetTiles() == tiles);
    }
  }
}

TEST("a pack without a tile is reported, and leaves the rest standing") {
  Theatre theatre;
  Theatre::List({"snow_valley", "dress_up"});
  theatre.Open();
  const std::vector<std::string> errors = TakeErrors();  // one for each refresh
  CHECK(!errors.empty());
  for (const std::string& error : errors)
    CHECK(error == "Could not find a prefab for iap offer: com.corvane.klwworld.snow_valley");
  CHECK(theatre.GetTiles() == "dress_up ");
  CHECK(theatre.GetRow() == "Osvald Imani Zola + + + + +");
}

TEST("slots that are bought glitter until the player has left") {
  Theatre theatre;
  theatre.Open();
  theatre.Press("Offers/Offer/Creative");
  CHECK(theatre.GetFrontName() == "IapPackDetailedState");
  theatre.Close();
  Step();
  theatre.Press("Offers/Offer/Buy");
  theatre.Pay("dress_up");
  CHECK(theatre.GetFrontName() == "IapPurchaseConfirmState");
  theatre.Close();
  Step();
  CHECK(theatre.TakeOfferEvents() ==
        "item-show dress_up\nitem-enter-offer dress_up\nitem-exit-offer dress_up TransparentPartTapped\n"
        "item-click dress_up\nitem-complete dress_up\n");
  CHECK(theatre.GetTiles() == "");
  CHECK(theatre.GetRow() == "Osvald Imani Zola * * * * + + + + +");

  theatre.Close();
  theatre.Open();
  CHECK(theatre.GetRow() == "Osvald Imani Zola + + + + + + + + +");
}

TEST("the club's tile leads to its page and to the store, and a member sees no offers") {
  Theatre theatre;
  Current::UserData()->SubscriptionAbTestData->_subscriptionAbTestType = "B";
  theatre.Open();
  theatre.Press("Offers/Club/Creative");
  CHECK(theatre.GetFrontName() == "SubscriptionPageState");
  theatre.Close();

  theatre.SetIsOnline(false);
  Wait(1.1);
  theatre.Press("Offers/Club/Subscribe");
  CHECK(theatre.GetFrontName() == "NoInternetState");
  theatre.Close();
  theatre.SetIsOnline(true);
  Wait(1.1);

  theatre.Press("Offers/Club/Subscribe");
  theatre.Pay("club");
  CHECK(theatre.GetFrontName() == "SubscriptionActivatedState");
  theatre.Close();
  Step();
  CHECK(theatre.GetTiles() == "");
}

}  // namespace SelectorTest
