/*
 * Drives the real train scene through its calls and authored fields, and reads the result from the
 * shader properties of the land, the camera limits and the surfaces that characters stand on.
 * Station opens the scene when it is constructed. Its helpers look up the map and the train anew
 * at each call, so they stay right after Leave and Enter.
 */
#include "engine/core/Clock.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/math/Math.h"
#include "game/Gameplay/camera/CameraDragComponent.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/Gameplay/touch/SliderComponent.h"
#include "game/places/train/TrainProp.h"
#include "game/presentation/PresentationSystem.h"
#include "game/presentation/ScreenManager.h"
#include "tests/support/AuthoredField.h"
#include "tests/support/Town.h"

namespace Testing::TrainTest {

/// The real train, at its station.
struct Station : Town {
  Station() { Enter("Scene-Train-Background"); }

  Ref<PropComponent> GetMap() const { return GetSession()->GetMap()->GetProp(); }
  Ref<TrainProp> GetTrain() const { return GetMap()->GetTag<TrainProp>(); }
  template <class T>
  T& Field(const char* name) const {
    // By reference, so a test can overwrite the train's authored values as well as read them.
    return FieldOf<T>(*GetTrain(), name);
  }

  Ref<PropComponent> Find(const Text& characterId) const {
    for (const Ref<CharacterPropComponent> character : GetSession()->GetLoadedCharacters()) {
      if (character->GetCharacterId() == characterId) return character->GetProp();
    }
    return nullptr;
  }

  Vector4 Ask(const char* layer, const char* property) const {
    const auto renderer = GetMap()->GetTransform()->Find(std::string("Land/") + layer)->GetComponent<SpriteRenderer>();
    return renderer->GetPropertyBlock().GetVector(property);
  }
  float GetSpeed(const char* layer) const { return Ask(layer, "_scrollVelocity").x; }
  float GetOffset(const char* layer) const {
    // The place within one repeat, from 0 up to 1: with an initial offset of 0.25 and a speed of 2
    // it is 0.25 again after 1.5 seconds, as 3.25 loses its whole part.
    return glm::fract(Ask(layer, "_initialOffset").x + GetSpeed(layer) * Clock::GetTimeSinceLevelLoad());
  }
};

TEST("at a station the camera keeps to it, also when the window changes, and x = 0 can always be seen") {
  const Station station;
  const float halfView = station.GetCamera()->GetViewSize().x / 2;
  const auto view = station.GetSession()->GetMap()->GetCameraDragComponent();
  const std::tuple<float, float, float, float> rows[] = {
      {-3, 3, 0, 0}, {10, 14, 0, 14 - halfView}, {-20, 12, halfView - 20, 12 - halfView}};
  // The limits are the station's edges moved in by half the view, then kept from passing 0: for 10
  // to 14 the left one would be above 10 and becomes 0, and for -3 to 3 both do.
  for (const auto& [left, right, minimum, maximum] : rows) {
    station.Field<float>("stationMinX") = left;
    station.Field<float>("stationMaxX") = right;
    // The edges were written directly into the fields; this event makes the train work out the
    // limits again.
    PresentationSystem::Instance()->GetScreenManager()->OnScreenSizeChanged.Raise(1706, 960);
    CHECK(view->GetMinX() == doctest::Approx(minimum));
    CHECK(view->GetMaxX() == doctest::Approx(maximum));
  }
}

TEST("the land changes its speed without a jump, and rails run neither backwards nor too fast") {
  const Station station;
  const float fastest = station.Field<float>("railMaxScrollSpeed");
  for (const float speed : {0.7f, 100.0f, -1.0f, 0.0f}) {
    const float reached = station.GetOffset("Near");
    station.GetTrain()->SetMaterialScrollSpeed(speed);
    // The distance is taken around the circle, so 0.999 and 0.001 are 0.002 apart and not 0.998.
    CHECK(std::abs(std::remainder(station.GetOffset("Near") - reached, 1.0f)) < 0.001f);
    CHECK(station.GetSpeed("Near") == doctest::Approx(0.9f * speed));
    // A speed of -1 asks for -4.5 and gets 0, while Near does run at -0.9.
    CHECK(station.GetSpeed("Rails") == doctest::Approx(Clamp(4.5f * speed, 0, fastest)));
    Wait(0.5f);
  }
}

TEST("on the way the lever changes the speed, also after a new visit; at the station it moves nothing") {
  Station station;
  // Looked up each time, because a new visit builds a new map with another lever.
  const auto lever = [&] { return station.GetMap()->GetTag<SliderComponent>(); };
  const auto visitAgain = [&] {
    station.Leave();
    station.Enter("Scene-Train-Background");
  };
  const auto press = [&] {
    station.GetTrain()->OnTrainButtonPressed();
    station.GetTrain()->OnTrainButtonPressed();  // in vain
    Wait(6);
  };

  lever()->SetNormalizedValue(1);
  Step();
  CHECK(station.GetSpeed("Near") == 0);
  visitAgain();
  CHECK(station.GetSpeed("Near") == 0);
  CHECK(lever()->GetNormalizedValue() == 1);

  press();
  // Near runs at 0.9 of the train's speed, which is 1.6 with the lever at 1 and 0.4 with it at 0.
  CHECK(station.GetSpeed("Near") == doctest::Approx(0.9f * 1.6f));
  visitAgain();
  CHECK(station.GetSpeed("Near") == doctest::Approx(0.9f * 1.6f));
  CHECK(station.GetSession()->GetGroundSurface() == station.Field<Ref<PropParent>>("insideSurface"));
  lever()->SetNormalizedValue(0);
  Step();
  CHECK(station.GetSpeed("Near") == doctest::Approx(0.9f * 0.4f));

  press();
  CHECK(station.GetSpeed("Near") == 0);
  CHECK(station.GetSession()->GetGroundSurface() == station.GetSession()->GetMap()->GetGroundSurface());
}

TEST("whoever stands in the carriage gets off, with what he holds; whoever sits or is there already stays") {
  const Station station;
  const Ref<PropParent> floor = station.Field<Ref<PropParent>>("insideSurface");
  const Ref<PropComponent> amina = station.Find("Amina"), jonte = station.Find("Jonte"),
                           henrik = station.Find("Henrik");
  floor->ForceAddChild(amina, {-6, -2.7f, 0}, false);
  floor->ForceAddChild(jonte, {4, -2.7f, 0}, false);
  // Spans x from 3 to 5 and y from -4.5 to -2.5, so Jonte at (4, -2.7) is inside already and Amina
  // at x = -6 is not.
  station.Field<Rect>("moveToArea") = {3, -4.5f, 2, 2};

  station.GetTrain()->OnTrainHidden();
  CHECK(amina->GetParentSurface() == station.GetSession()->GetMap()->GetGroundSurface());
  CHECK(station.Field<Rect>("moveToArea").Contains(amina->GetTransform()->GetPosition()));
  CHECK(amina->GetChildren().Count() == 1);
  CHECK(jonte->GetParentSurface() == floor);
  CHECK(henrik->GetParentProp()->GetId() == "TrainSeat");
}

}  // namespace Testing::TrainTest
