/*
 * Plays the character creator as a child would, and compares the recipe, the character in the
 * preview, the list's cells, the logged events and the pictures on screen. Most tests build a
 * Studio, open the creator on the saved character Amos, choose options by their names, and read
 * the result as short texts such as "Hoodie 5", an option with the number of its colour. In these
 * texts "none" stands for an empty choice that was made, and "-" for a group that holds nothing
 * because another choice or the body rules it out. The saved recipe changes later than the one on
 * screen, so the tests look at both, often after a restart or a visit to a place.
 */
#include "tests/game/screens/creator/Studio.h"

#include "engine/assets/AssetReference.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Sprite.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/lists/RecyclingList.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/animation/CharacterAnimatorController.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/characters/tray/CharacterTrayComponent.h"
#include "game/Gameplay/characters/tray/CharacterTraySurface.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterOption.h"
#include "game/data/props/ThumbnailData.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/managers/progression/FtueManager.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/presentation/widgets/AnimatedBistateUiElement.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationStateData.h"
#include "game/screens/creator/CharacterCustomizationStateUtils.h"
#include "game/screens/creator/colors/ColorVariationsListView.h"
#include "game/screens/creator/colors/ColorVariationsPanel.h"
#include "game/screens/creator/list/CharacterCustomizationListView.h"
#include "game/screens/creator/list/OptionButton.h"
#include "game/screens/creator/list/OptionThumbnail.h"
#include "game/screens/creator/list/OptionThumbnailPart.h"
#include "game/screens/creator/tabs/CharacterCustomizationSubcategoryButtonGroup.h"
#include "tests/support/Templates.h"

namespace CreatorTest {

using namespace Testing;

// Joins the descriptions of all groups in the catalog into one text, so that two recipes can be
// compared whole and a failure shows which group differs.
std::string DescribeAll(Shared<CharacterRecipe> recipe) {
  std::string all;
  for (const auto group : CharacterCustomizationStateUtils::GetCatalogs().GetGroupCatalog()->GetEntries()) {
    all += Studio::Describe(recipe, *group->GetId()) + ", ";
  }
  return all;
}

/// What the screen shows so far from an object's pivot.
Color ColorOf(std::string_view cell, Vector2 offset = {-14, 0}) {
  const Ref<SceneObject> object = Scene::Find(cell);
  // The offset is in the object's own space, so it grows and turns with the object before the
  // canvas camera maps it to a pixel. The screen is captured anew on each call, so the colour is
  // that of the current frame.
  const Vector2 point = object->GetComponentInParent<Canvas>()->GetCamera()->WorldToScreenPoint(
      Vector2(object->GetTransform()->TransformPoint(Vector3(offset, 0))));
  return Engine::Screen::Capture().Get(static_cast<int>(point.x), static_cast<int>(point.y));
}

TEST("a new character is saved on leaving, is the same after a restart, and waits first in the tray") {
  Studio studio;
  studio.OpenNew("Zora");
  CHECK(studio.Wearing("Hair") != "none");
  studio.Wear("Hoodie");
  studio.Choose("Leaf");
  const std::string looks = DescribeAll(studio.GetRecipe());
  // The recipe on screen is already complete here, but nothing may be stored before the child
  // leaves with Done.
  CHECK(!Studio::Saved("Zora"));
  studio.Choose("Done");
  studio.Settle();
  CHECK(studio->GetFtueManager()->IsCharacterCreatorTutorialComplete());

  // The restart makes sure that the looks come from what was stored, and not from objects that are
  // still in memory.
  studio.Restart();
  studio.ShowFirstScreen();
  REQUIRE(Studio::Saved("Zora"));
  CHECK(DescribeAll(Studio::Saved("Zora")) == looks);
  CHECK(Studio::Describe(Studio::Saved("Zora"), "Top") == "Hoodie 4");
  CHECK(Studio::Saved("Zora")->CreatedByUser);

  studio.Enter(Town::Salon);
  studio.GetLocation()->OpenCharacterTray();
  studio.Settle();
  Ref<PropComponent> first;
  const auto seats =
      studio.GetSession()->GetMap()->GetCharacterTray()->GetCharacterTrayComponent()->GetCharacterSurface();
  for (const Ref<PropComponent> character : seats->GetChildren()) {
    // Compares the places on screen, since the order of the children need not be the order in
    // which they wait.
    if (!first || character->GetTransform()->GetPosition().x < first->GetTransform()->GetPosition().x)
      first = character;
  }
  CHECK(first->GetId() == "Zora");
}

TEST("a pause while editing loses nothing, and an entry that failed saves nothing") {
  Studio studio;
  studio.Edit();
  studio.Wear("Raincoat");
  // Wearing changes the recipe on screen only; the stored one still has the hoodie. The creator
  // isn't closed before the restart, so the raincoat has to be stored on the way down.
  CHECK(Studio::Describe(Studio::Saved("Amos"), "Top") == "Hoodie 5");
  studio.Restart();
  studio.ShowFirstScreen();
  CHECK(Studio::Describe(Studio::Saved("Amos"), "Top") == "Raincoat 5");
  CHECK(Studio::Saved("Amos")->EditCount == 1);

  // Leaves a new character without any eyes to choose from, so that its defaults can't be made and
  // the entry fails.
  studio->GetInventoryManager()->GetCharacterCustomizationGroupIdToOptions()["Eyes"].Clear();
  studio.Show(SceneSM::Dialog2::CharacterCustomizationState,
              MakeShared<CharacterCustomizationStateData>(nullptr, "Nobody", true));
  ExpectError("Eyes requires a non-null option choice when defining defaults, but could not find a viable candidate!");
  // A pause stores a character that is being edited, as shown above; after a failed entry it must
  // not store a half-made one.
  studio.Pause();
  studio.Close();
  CHECK(studio.GetFrontName() == "WorldMapState");
  CHECK(!Studio::Saved("Nobody"));
}

TEST("a colour reaches the character, the thumbnail and the options that share its set, and no others") {
  Studio studio;
  studio.Edit();
  const Ref<ColorVariationsPanel> panel = studio.Screen->GetColorVariationsPanel();
  CHECK(panel->GetAnimatedStateManager()->GetIsActive());
  studio.Choose("Bar/Face");
  CHECK(panel->GetAnimatedStateManager()->GetIsInactive());

  studio.Wear("Tshirt");
  CHECK(panel->GetAnimatedStateManager()->GetIsActive());
  // The shirt takes over colour 5 from the hoodie, and this is its teal. The red that follows is
  // colour 1.
  CHECK(AreAlike(ColorOf("Row/Tshirt"), Color::FromBytes(0x3F, 0xA7, 0xA0)));
  studio.Choose("Red");
  CHECK(studio.Wearing("Top") == "Tshirt 1");
  CHECK(AreAlike(ColorOf("Row/Tshirt"), Color::FromBytes(0xE5, 0x48, 0x4D)));
  // The hoodie isn't worn, but shares the shirt's colour set, so its thumbnail turns red as well.
  // The leggings have another set and must stay as they are.
  CHECK(AreAlike(ColorOf("Row/Hoodie"), Color::FromBytes(0xE5, 0x48, 0x4D)));
  CHECK(AreAlike(ColorOf("Row/Leggings", {-14, 14}), Color::FromBytes(0x39, 0x42, 0x70)));
  CHECK(AreAlike(ColorOf("Podium/Poke", {0, 290}), Color::FromBytes(0xE5, 0x48, 0x4D)));

  // What isn't worn keeps its colour when the tabs are filled anew.
  studio.Choose("Stripes");
  studio.Choose("Blue");
  studio.Choose("Hoodie");
  // A newly rented option makes the tabs fill anew. The hoodie must then still have red, 1, and
  // the stripes their own blue, 2, although the two were coloured at different times.
  studio->GetInventoryManager()->RentItemForSession("SnowCoat");
  Step(2);
  CHECK(studio.Wearing("Top") == "Hoodie 1");
  studio.Choose("Stripes");
  CHECK(studio.Wearing("Top") == "Stripes 2");

  // While the colours slide out they take no taps.
  studio.Tap("NoBottom");
  // Follows at once, while the panel is still leaving. If the tap counted, the top that is worn
  // could change from blue to teal, colour 5.
  studio.Tap("Teal");
  CHECK(studio.Wearing("Bottom") == "none");
  CHECK(studio.Wearing("Top") == "Stripes 2");
}

TEST("an override colours a whole group until any colour is chosen") {
  Studio studio;
  // Has to be set in the stored recipe before Edit(), which takes its working recipe from there.
  Studio::Saved("Amos")->GroupIdToSlot["Hair"]->OverrideColorVariationSetId = "Things";
  studio.Edit();
  studio.Wear("HairBob");
  CHECK(studio.GetRecipe()->GroupIdToSlot["Hair"]->OverrideColorVariationSetId == "Things");
  // While the override holds, no single colour is the chosen one, so not even the first button may
  // be lit.
  CHECK(!Scene::Find("Black")->GetComponentInChildren<AnimatedBistateUiElement>()->GetIsActive());
  studio.Choose("Black");
  // One chosen colour clears the override in the recipe, and the next check makes sure that the
  // shown group has dropped it too.
  CHECK(!studio.GetRecipe()->GroupIdToSlot["Hair"]->OverrideColorVariationSetId);
  CHECK(!studio.GetShown("Hair")->GetOverrideColorVariationSet());
}

TEST("a hat that was put on in a place goes to the hand when the creator takes it off; a head takes one at a time") {
  Studio studio;
  // Joins the ids of all that the character carries, in the order of its children, so a crown and
  // then a sun hat read "CrownSunHat".
  const auto children = [](Ref<PropComponent> character) {
    std::string ids;
    for (const auto child : character->GetChildren()) ids += *child->GetId();
    return ids;
  };
  // Returns what the character carried on arrival, before the given hat is put on. With nullptr it
  // is a mere look, and with a hat its effect shows at the next visit.
  const auto visitHome = [&](const char* hat) {
    studio.Enter(Town::Home);
    const auto amos = Scene::Find("Character - Amos")->GetComponent<PropComponent>();
    const std::string worn = children(amos);
    if (hat) amos->GetCharacterCustomizationComponent()->Equip(Studio::Option(hat));
    studio.Leave();
    return worn;
  };
  const auto shown = [&] { return children(studio.Screen->GetCharacterPreview()->GetCharacterProp()); };

  visitHome("WornSunHat");
  studio.Edit();
  CHECK(shown() == "SunHat");
  studio.Wear("HatCap");
  // The cap is drawn as part of the character, so the sun hat must leave the preview without
  // anything taking its place among the children.
  CHECK(shown() == "");
  studio.Wear("WornCrown");
  CHECK(shown() == "Crown");
  // The crown belongs to another group than the cap, yet drops it, since both would sit on the
  // same head.
  CHECK(studio.Wearing("Hat") == "-");
  CHECK(studio.GetShown("Hat")->GetActiveOptionEffectiveCellIndex() == 0);
  studio.Close();
  // The crown is new on the head, and the sun hat that was put on at home is not lost: the
  // character still carries it.
  CHECK(visitHome(nullptr) == "CrownSunHat");

  studio.Edit();
  studio.Screen->EnterTransitionTo(studio.GetTab("Headwear"));
  // The list only has cells for what is near its window, so the section is brought there first,
  // and two steps let the cells appear before the tap.
  studio.Screen->GetListView()->ScrollToInstant(studio.GetTab("Headwear")->GetSubcategory("Hats")->GetMinDataIndex());
  Step(2);
  studio.Choose("Row/NoHeadwear");
  studio.Close();
  CHECK(visitHome(nullptr) == "SunHat");
}

TEST("an option drops and brings exactly the groups that it names") {
  Studio studio;
  // Rented first, since a locked option can't be worn and would not be brought along by another
  // one either.
  for (const char* id : {"SpaceSuit", "SpaceHelmet", "WitchRobe", "HatWitch"}) {
    studio->GetInventoryManager()->RentItemForSession(id);
  }
  studio.Edit();
  const auto wearing = [&] {
    return studio.Wearing("Costume") + ", " + studio.Wearing("Top") + ", " + studio.Wearing("Bottom") + ", " +
           studio.Wearing("Hat");
  };
  const std::string shoes = studio.Wearing("Shoes");

  studio.Wear("SpaceSuit");
  // The suit empties top and bottom and brings its helmet in the same step.
  CHECK(wearing() == "SpaceSuit 0, -, -, SpaceHelmet 0");
  CHECK(studio.Wearing("Shoes") == shoes);  // its boots are still locked
  CHECK(!studio.GetShown("Top")->GetActiveOptionEffectiveCellIndex());

  studio.Wear("Skirt");
  // The skirt drops the suit, and the top that went with it is filled again with the default shirt
  // in colour 0. The helmet stays, as the skirt doesn't name hats.
  CHECK(wearing() == "-, Tshirt 0, Skirt 0, SpaceHelmet 0");
  CHECK(studio.GetShown("Top")->GetActiveOptionEffectiveCellIndex() == 0);

  // Once the player has chosen in another group, nothing is brought any more.
  studio.Wear("WitchRobe");
  // The robe would bring the witch's hat, which is rented and so could be worn. It doesn't,
  // because the skirt was chosen in another group before; the helmet is left as it was.
  CHECK(wearing() == "WitchRobe 0, -, -, SpaceHelmet 0");
}

TEST("another height is another character with the same skin, and with the tabs that fit it") {
  Studio studio;
  studio.Edit();
  const std::string head = studio.Wearing("HeadShape");
  const Ref<PropComponent> big = studio.Screen->GetCharacterPreview()->GetCharacterProp();
  studio.Choose("Chubby");
  // Another width keeps the same character object, while another height replaces it. The reference
  // held in big turns null then, which proves the exchange.
  CHECK(studio.Screen->GetCharacterPreview()->GetCharacterProp() == big);

  studio.Choose("Mini");
  CHECK(!big);
  CHECK(studio.Wearing("Beard") == "-");
  CHECK(studio.Wearing("Top") == "Hoodie 5");

  studio.Wear("Dress");
  studio.Wear("Baby");
  CHECK(studio.Wearing("HeadShape") == head);
  // A baby has its own group for tops, so the dress has nowhere to go, and the romper comes in as
  // the default in colour 0.
  CHECK(studio.Wearing("Top") + ", " + studio.Wearing("BabyTop") == "-, Romper 0");
  CHECK(studio.Wearing("Eyes") + ", " + studio.Wearing("Brows") == "EyesRound 0, -");
  studio.Choose("Bar/Clothes");
  studio.Choose("Teal");
  CHECK(studio.Wearing("BabyTop") == "Romper 5");
  studio.Choose("Bar/Hair");
  // The tabs are filled for the body: baby hair is listed and grown-up hair is not. With so little
  // to show, the row of section buttons is hidden.
  CHECK(Scene::Find("Row/BabyCurl"));
  CHECK(!Scene::Find("Row/HairBob"));
  CHECK(!studio.Screen->GetSubcategoryButtonsPanel()->IsActiveInHierarchy());

  studio.Wear("Big");
  // On the way back the dress doesn't return; the groups of the grown-up start from their defaults
  // again, and the beard from its empty choice.
  CHECK(studio.Wearing("Top") + ", " + studio.Wearing("BabyTop") + ", " + studio.Wearing("Beard") ==
        "Tshirt 0, -, none");
  CHECK(studio.Wearing("Hair") + ", " + studio.Wearing("Bottom") == "HairShort 0, Jeans 0");
  CHECK(studio.GetShown("Bottom")->FindSelectedOption()->GetDefinition() == Studio::Option("Jeans"));
}

TEST("every option can be worn by every body that it is offered for") {
  Studio studio;
  const auto options = CharacterCustomizationStateUtils::GetCatalogs().GetOptionCatalog()->GetEntries();
  for (const auto option : options) studio->GetInventoryManager()->RentItemForSession(option->GetId());
  studio.Edit();

  int worn = 0;
  for (const char* body : {"Mini", "Baby", "Big"}) {
    studio.Wear(body);
    for (const auto option : options) {
      INFO(*option->GetId());
      const auto group = option->GetGroup();
      // A group can point to a subcategory that doesn't list it in turn. Its options never reach a
      // tab, so they are left out.
      const bool isOffered =
          group && group->GetSubcategory() && group->GetSubcategory()->GetGroups()->GetEntries().Contains(group);
      if (!isOffered) continue;
      // Choosing a height would exchange the body in the middle of its own round, and groups that
      // this body lacks have nothing to try.
      if (group->GetId() == "BodyHeight" || !studio.GetShown(group->GetId())->IsAvailable()) continue;
      const auto tab = studio.GetTab(group->GetId());
      const auto offered = tab->FindOption(option->GetId());
      if (!offered) continue;  // the player's own paintings
      ++worn;
      // Raises the tab's own event instead of tapping, so the option needs no visible cell and the
      // loop needs no scrolling.
      tab->OnGroupOptionChanged.Raise(tab, offered);
      // The space after the id keeps one option from passing for another whose id merely starts
      // the same, as "Hat" would for "HatCap 0".
      CHECK_MESSAGE(studio.Wearing(*group->GetId()).starts_with(*option->GetId() + " "), body, ": ", *option->GetId());
    }
  }
  // Greater than the number of options is possible only if many are worn by more than one body, so
  // the loop can't pass by skipping nearly all of them.
  CHECK(worn > options.Count());
}

TEST("what is carried along stays with the preview, and a wheelchair is left for a seat") {
  Studio studio;
  studio->GetInventoryManager()->RentItemForSession("CompanionTeddy");
  studio.Edit();
  studio.Wear("CompanionTeddy");
  studio.Wear("OwnWheelchair");
  const Ref<PropComponent> teddy = studio.Screen->GetCharacterPreview()->GetCharacterProp()->GetChildren().First();
  // The preview is drawn at its own size, but what is carried must keep a local scale of 1.
  CHECK(teddy->GetTransform()->GetLocalScale().y == doctest::Approx(1));
  studio.Wear("Mini");
  const Ref<PropComponent> character = studio.Screen->GetCharacterPreview()->GetCharacterProp();
  // The height has replaced the character object, so the teddy must have moved over, and just
  // once.
  CHECK(character->GetChildren().Count() == 1);
  CHECK(character->GetTransform()->Find("Picture/Doll/Root/Wheelchair/Shown")->GetOwner()->IsActiveInHierarchy());
  studio.Close();

  // Joris sits on a chair of the home.
  Studio::Saved("Joris")->Equip(Studio::Option("OwnWheelchair"), 0);
  studio.Enter(Town::Home);
  const Ref<SceneObject> joris = Scene::Find("Character - Joris");
  const Ref<SceneObject> chair = joris->GetTransform()->Find("Picture/Doll/Root/Wheelchair/Shown")->GetOwner();
  // While he sits on a seat, his wheelchair is hidden. Once he is moved to the ground it has to
  // show again.
  CHECK(!chair->IsActiveInHierarchy());
  studio.GetSession()->GetGroundSurface()->ForceAddChildWithoutFalling(joris->GetComponent<PropComponent>());
  Wait(0.3);
  CHECK(chair->IsActiveInHierarchy());
}

TEST("a place shows the companion that was chosen last, and not the one that it had saved") {
  Studio studio;
  for (const char* id : {"CompanionTeddy", "CompanionBunny"}) studio->GetInventoryManager()->RentItemForSession(id);
  // The rounds build on each other: every visit stores the companion of that round in the home, so
  // the next one finds an outdated toy there. The last has none and expects an empty text.
  for (const auto& [cell, companion] :
       {std::pair("CompanionTeddy", "Teddy"), {"CompanionBunny", "Bunny"}, {"NoCompanion", ""}}) {
    studio.Edit();
    studio.Choose("Bar/Extras");
    studio.Screen->GetListView()->ScrollToInstant(
        studio.GetTab("Companion")->GetSubcategory("Toys")->GetMinDataIndex());
    Step(2);
    studio.Choose(std::string("Row/") + cell);
    studio.Close();

    studio.Enter(Town::Home);
    std::string carried;
    for (const auto child : Scene::Find("Character - Amos")->GetComponent<PropComponent>()->GetChildren())
      carried += *child->GetId();
    CHECK(carried == companion);
    studio.Leave();
  }
}

TEST("however fast the list is scrolled, a cell shows its own option and all of it") {
  Studio studio(Studio::Setup{.StoreGroup = Studio::WithVideos});
  studio.Edit();
  const Ref<CharacterCustomizationListView> list = studio.Screen->GetListView();
  for (int i = 0; i < 24; ++i) {
    // Changes the tab at 0, 5, 10, 15 and 20: to hats on the even ones, to tops on 5 and 15.
    if (i % 5 == 0) studio.Screen->EnterTransitionTo(studio.GetTab(i % 2 ? "Top" : "Hat"));
    list->GetScroller()->SetScrollPosition(Random::Range(0, list->GetScroller()->GetScrollRange()));
    // Steps only on odd rounds, so after an even one the list jumps again before any frame has
    // passed, and cells are given new options while the old ones still load.
    if (i % 2) Step();
  }
  Wait(0.5);

  int shown = 0;
  for (const Ref<OptionButton> button : list->GetComponentsInChildren<OptionButton>()) {
    if (!button->GetOwner()->IsActiveInHierarchy() || !button->IsVisible() || !button->GetOption()) continue;
    const ReadOnlyList<ThumbnailPart> wanted = button->GetOption()->GetDefinition()->GetThumbnailData().GetParts();
    const auto parts = button->GetThumbnail()->GetComponentsInChildren<SpriteOptionThumbnailPart>();
    // Stops here on a mismatch, since the loop reads both lists by the same index. A part left
    // over from an earlier option would already show in the count.
    REQUIRE(parts.Count() == wanted.Count());
    for (int i = 0; i < parts.Count(); ++i) {
      CHECK(parts[i]->GetSprite() == studio.Screen->GetAssetLoader()->Load<Sprite>(wanted[i].GetSpriteReference()));
    }
    ++shown;
  }
  CHECK(shown >= 4);
}

TEST("a thumbnail that is overtaken while it loads adds and reports nothing, and spoils no other's load") {
  Studio studio;
  studio.Edit();
  const auto make = [] {
    return Build(R"({"from": "screens/creator/kinds/thumbnail"})")->GetComponent<OptionThumbnail>();
  };
  // Three entries: a picture with its pivot at the right edge, one that is empty, and a mesh. The
  // empty one must leave no part behind.
  const auto option =
      ReadAsset<CharacterOption>(R"({"is": "CharacterPropOption", "colorVariationSet": "catalogs/colors/things",
    "thumbnailData": {"parts": [
      {"spriteReference": "art/kitchenlab/flow.tone", "pivot": [1, 0.5], "disableRecoloring": true},
      {},
      {"meshReference": "catalogs/characters/big-mesh", "position": [5, 0]}]}})");
  const Ref<OptionThumbnail> overtaken = make(), other = make();
  std::string told;
  // Adds the name to told when a load ends, and nothing when it begins, so the text lists the
  // finished loads in their order.
  const auto show = [&](Ref<OptionThumbnail> thumbnail, Ref<CharacterOption> shown, std::string name) {
    thumbnail->InitializeRegularOption(
        studio.Screen->GetUiResources(), shown, studio.Screen, nullptr,
        [&told, name](bool isLoading) { told += isLoading ? "" : name; }, nullptr);
  };

  show(overtaken, option, "stale ");
  show(other, option, "other ");
  // Nothing may have finished yet, or there would be no running load for the next call to
  // overtake.
  REQUIRE(told == "");
  show(overtaken, Studio::Option("HeadRound"), "head ");
  // Loading takes a varying number of steps, so this goes on until the second thumbnail reports,
  // with a limit that keeps a lost report from hanging the test.
  for (int i = 0; i < 100000 && told.find("other") == told.npos; ++i) Step();
  // No "stale" may appear: the overtaken load stays silent, though the other thumbnail waits for
  // the same assets.
  CHECK(told == "head other ");
  CHECK(overtaken->GetParts().Count() == Studio::Option("HeadRound")->GetThumbnailData().GetParts().Count());

  REQUIRE(other->GetParts().Count() == 2);
  const auto sprite = other->GetParts()[0].Cast<SpriteOptionThumbnailPart>();
  // A pivot of 1 instead of the middle, 0.5, moves the picture by half its width: (1 - 0.5) *
  // width.
  CHECK(sprite->GetRectTransform()->GetAnchoredPosition().x == sprite->GetSprite()->GetRect().GetSize().x / 2);
  CHECK(!sprite->IsRecolorable());
  // The data names only 5 and 0. The depth of 2 equals the entry's index in the data, with the
  // empty one counted.
  CHECK(other->GetParts()[1]->GetTransform()->GetLocalPosition() == Vector3(5, 0, 2));
  // With a material of its own, the part can be coloured without changing others that use the same
  // asset.
  CHECK(other->GetParts()[1]->GetComponent<MeshRenderer>()->GetSharedMaterial()->IsCopy());
}

TEST("a pressed section stays lit while the list glides to it, and each tab keeps its place") {
  Studio studio(Studio::Setup{.StoreGroup = Studio::WithVideos});
  studio.Edit();
  studio.Choose("Bar/Clothes");
  const auto sections = studio.GetTab("Top")->GetSubcategoryButtonGroup();
  const Ref<RecyclingList> scroller = studio.Screen->GetListView()->GetScroller();
  CHECK(sections->GetActiveButton()->GetId() == "Tops");
  studio.TakeEvents();

  studio.Choose("ClothesSections/Shoes");
  // Comes during the glide to the shoes, so it must neither light its button nor turn the list
  // round. The events further down show that the tap is logged all the same.
  studio.Tap("ClothesSections/Tops");
  CHECK(sections->GetActiveButton()->GetId() == "Shoes");
  Wait(1);
  CHECK(sections->GetActiveButton()->GetId() == "Shoes");
  CHECK(scroller->GetScrollPosition() == doctest::Approx(studio.GetTab("Top")->GetSubcategory("Shoes")->GetMinY()));
  CHECK(studio.TakeEvents() == "select-subcategory Shoes Clothes Amos\nselect-subcategory Tops Clothes Amos\n");

  // Another tab in the middle of a glide.
  studio.Choose("ClothesSections/Bottoms");
  // Taken before the glide has ended. Coming back from the hats must find the list here, not at
  // the section that it was heading for.
  const float place = scroller->GetScrollPosition();
  studio.Screen->EnterTransitionTo(studio.GetTab("Hat"));
  studio.Choose("Bar/Clothes");
  CHECK(scroller->GetScrollPosition() == doctest::Approx(place));
  studio.TakeEvents();
  // The end is set twice in a row, yet one event is expected in all: reaching the bottom is told
  // once, and the top not at all.
  for (const float position : {0.0f, scroller->GetScrollRange(), scroller->GetScrollRange(), 0.0f}) {
    scroller->SetScrollPosition(position);
    Step(2);
  }
  CHECK(sections->GetActiveButton()->GetId() == "Tops");
  CHECK(studio.TakeEvents() == "scroll-to-bottom Clothes\n");
}

TEST("the events follow the child, and describe the character as it came in") {
  Studio studio;
  studio.Edit();
  studio.Choose("Bar/Hair");
  studio.Choose("Bar/Hair");
  // Amos has this hair already, so no event follows. Likewise the second tap on Ginger adds
  // nothing to the first.
  studio.Choose("HairShort");
  studio.Choose("HairCurls");
  studio.Choose("Ginger");
  studio.Choose("Ginger");
  studio.Choose("NoHair");
  studio.Choose("Poke");
  studio.Close();

  const std::string lines = studio.Events.Take();
  const std::string summary = TestOffers::Summarize(lines, "character-creator");
  CHECK(summary.starts_with("select-category Body Amos\nenter CharacterSelectorState edit Amos\n"));
  CHECK(summary.ends_with(
      "select-category Hair Amos\nselect-item HairCurls Black Hair\nselect-color Ginger HairCurls Hair\n"
      "select-item None NoColorOptions Hair\nedit Amos\n"));

  // Details are logged as JSON inside a JSON string, with escaped quotes. Without the backslashes
  // they can be searched for in plain form.
  std::string plain = lines;
  std::erase(plain, '\\');
  CHECK(plain.find(R"("itemPosition":{"col":3,"row":1},"gridDimension":{"col":4,"row":4})") != plain.npos);
  // If there is no such event, find gives npos and substr throws, so the test can't go on with a
  // wrong line.
  const std::string last = plain.substr(plain.find(R"("eid":"edit")"));
  // The closing event carries the hair from the start of the visit, HairShort in Black, although
  // the stored character has none by then.
  CHECK(last.find(R"("itemId":"HairShort","colorId":"Black")") != last.npos);
  CHECK(last.find(R"("p4":1)") != last.npos);
  CHECK(Studio::Describe(Studio::Saved("Amos"), "Hair") == "none");
}

TEST("a badge leads to what is new, and goes with a tap on it or on leaving") {
  Studio studio;
  studio->GetInventoryManager()->OnItemsAwarded({"SnowCoat", "HatWitch"});
  studio.Edit();
  CHECK(!Scene::Find("Bar/Hair/Face/Badge"));
  studio.Choose("Bar/Clothes");
  // One new option marks the whole way to it: the tab, the section and its own cell.
  const char* badges[] = {"Bar/Clothes/Face/Badge", "ClothesSections/Tops/Face/Badge", "SnowCoat/Face/Badge"};
  for (const char* badge : badges) CHECK_MESSAGE(Scene::Find(badge), badge);
  const auto chooseAndTell = [&](const char* option) {
    // Throws away what was logged earlier, so that the returned text belongs to this one choice.
    studio.Events.Take();
    studio.Choose(option);
    return studio.Events.Take();
  };
  CHECK(chooseAndTell("SnowCoat").find(R"(isNew\":true)") != std::string::npos);
  // One tap on the option clears the badges on all three levels, since nothing else in that tab is
  // new.
  for (const char* badge : badges) CHECK_MESSAGE(!Scene::Find(badge), badge);
  // Something else has to be worn in between, or the second tap on the coat would be no new choice
  // and would log nothing.
  studio.Choose("Hoodie");
  CHECK(chooseAndTell("SnowCoat").find(R"(isNew\":false)") != std::string::npos);

  CHECK(Scene::Find("Bar/Extras/Face/Badge"));
  studio.Close();
  // The hat was never looked at, so its badge can only have gone by leaving.
  CHECK(!studio->GetInventoryManager()->GetItemStatus("HatWitch").ShowNotificationBadge);
}

TEST("locked options are listed two by two among the owned ones, and offline they show a lock") {
  Studio studio(Studio::Setup{.IsOnline = false});
  studio.Edit();
  std::string listed;
  for (const auto option : studio.GetShown("Shoes")->GetOptions()) listed += *option->GetDefinition()->GetId() + " ";
  CHECK(listed == "Basic-GreenSneakersOption Boots SnowBoots Skates Ballerinas LegCast SpaceBoots ");

  // The coat is locked and no video can be had, so the tap must leave the hoodie on and lead to
  // the notice about the missing connection.
  studio.Wear("SnowCoat");
  CHECK(Scene::Find("SnowCoat/Face/Lock"));
  CHECK(!Scene::Find("SnowCoat/Face/Video/Look"));
  CHECK(!Scene::Find("Hoodie/Face/Lock"));
  CHECK(studio.Wearing("Top") == "Hoodie 5");
  studio.Settle();
  CHECK(studio.GetFrontName() == "NoInternetState");
}

TEST("conditions decide by what is worn") {
  Studio studio;
  // The first is an empty map, a character with no slots at all; the second holds what Amos has
  // stored.
  const GroupIdToSlotMap nobody, amos = Studio::Saved("Amos")->GroupIdToSlot;
  const std::string never = R"({"is": "Corvane.World.Customization.AlwaysFalseCondition"})";
  const std::string generic = R"({"is": "BodyTypeCondition", "bodyTypes": ["Generic"], "shouldMatch": true})";
  // Puts the given conditions, already written as JSON and parted by commas, into one list. An
  // empty text gives an empty list, which is true for And and false for Or.
  const auto logic = [](const char* type, const std::string& members) {
    return R"({"is": "Corvane.World.Customization.LogicalOperatorCondition", "logicalOperatorType": ")" +
           std::string(type) + R"(", "conditions": [)" + members + "]}";
  };
  // Each case has the condition, then what it must say for nobody and for Amos. If shouldMatch is
  // left out, a body type condition is reversed: Generic then gives true for nobody and false for
  // him.
  const std::tuple<std::string, bool, bool> cases[] = {
      {never, false, false},
      {generic, false, true},
      {R"({"is": "BodyTypeCondition", "bodyTypes": ["Generic"]})", true, false},
      {R"({"is": "HasOptionCondition", "group": "catalogs/groups/top", "options": ["catalogs/options/hoodie"]})", false,
       true},
      {R"({"is": "HasOptionCondition", "group": "catalogs/groups/top", "options": ["catalogs/options/dress"],
           "shouldHaveOption": false})",
       true, true},
      {R"({"is": "IsKlwCharacterCondition", "shouldBeKlwCharacter": true})", false, false},
      {R"({"is": "IsSpecificKlwCharacterCondition", "specificKLWCharacter": "catalogs/options/big"})", false, false},
      {R"({"is": "LevelEditorCondition", "shouldBeActive": true})", false, false},
      {logic("And", ""), true, true},
      {logic("Or", ""), false, false},
      {logic("And", never + "," + generic), false, false},
      {logic("Or", generic + "," + never), false, true},
  };
  for (const auto& [condition, forNobody, forAmos] : cases) {
    // The condition is tried through a group that has it as its availability, the way the creator
    // asks for it.
    const auto group = ReadAsset<CharacterCustomizationGroup>(
        R"({"is": "CharacterCustomizationGroup", "availabilityCondition": )" + condition + "}");
    CHECK_MESSAGE(group->GetIsAvailable(nobody) == forNobody, condition);
    CHECK_MESSAGE(group->GetIsAvailable(amos) == forAmos, condition);
  }
}

}  // namespace CreatorTest
