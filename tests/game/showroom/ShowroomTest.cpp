#include <filesystem>

#include "engine/core/Format.h"
#include "engine/run/SceneLoader.h"
#include "engine/run/Script.h"
#include "engine/scene/Scene.h"
#include "game/media/audio/AudioEventHelper.h"
#include "game/showroom/SceneDoor.h"
#include "game/showroom/Toy.h"
#include "tests/support/Test.h"

using namespace Engine;
using namespace Corvane::Showroom;
using namespace Testing;
using Corvane::World::AudioEventHelper;

namespace {

void PlayLines(std::string_view text) { Script("lines", text).Play(); }

void EnterShowroomScene(const std::string& name) {
  SceneLoader::Open("showroom/" + name);
  Step();
}

}  // namespace

TEST("A lifted toy grows and comes to the front; a dropped one falls, sounds and bounces") {
  EnterShowroomScene("living-room");
  const Ref<Transform> ball = Scene::Find("Ball")->GetTransform();
  const Ref<SpriteRenderer> picture = Scene::Find("Ball/Picture")->GetComponent<SpriteRenderer>();
  const Ref<AudioEventHelper> landSound = Scene::Find("Ball/LandSound")->GetComponent<AudioEventHelper>();

  PlayLines("finger 1 down Ball\nfinger 1 move 530,480");
  CHECK(Scene::Find("Ball/LiftSound")->GetComponent<AudioEventHelper>()->IsPlaying());
  Wait(0.2);
  CHECK(ball->GetLocalScale().x > 1.1f);
  CHECK(picture->GetSortingOrder() >
        Scene::Find("SpinningTop/Picture")->GetComponent<SpriteRenderer>()->GetSortingOrder());

  PlayLines("finger 2 down Ball\nfinger 2 move 1500,800\nfinger 2 up\nexpect at Ball 530,480\nfinger 1 up");
  CHECK(!landSound->IsPlaying());
  for (int frames = 0; frames < 60 && !landSound->IsPlaying(); ++frames) Step();
  REQUIRE(landSound->IsPlaying());
  CHECK(ball->GetComponent<Toy>()->GetSurface()->GetOwner()->GetPath() == "LivingRoom/Home/Sofa/Seat2");

  Wait(0.1);
  CHECK(picture->GetTransform()->GetLocalPosition().y > 0.3f);
  Wait(1);
  CHECK(picture->GetTransform()->GetLocalPosition().y == 0);
  CHECK(ball->GetLocalScale() == Vector3(1));
}

TEST("Thirty random fingers for a minute and a pause leave nothing held, and no toy in the air") {
  EnterShowroomScene("living-room");
  DestroyNow(Scene::FindComponent<SceneDoor>());
  const Vector3 teddyBefore = Scene::Find("Teddy")->GetTransform()->GetPosition();
  const auto countHeld = [] {
    return std::ranges::count_if(Scene::FindComponents<Touchable>().Items(),
                                 [](auto thing) { return thing->IsHeld(); });
  };

  PlayLines("random 60 30\nexpect fingers 30\nfinger 1 down Teddy");
  CHECK(countHeld() > 0);
  PlayLines("pause 0:01:00\nexpect fingers 0");
  CHECK(countHeld() == 0);

  Wait(1);
  CHECK(Scene::Find("Teddy")->GetTransform()->GetPosition() != teddyBefore);
  CHECK(Scene::FindComponents<Toy>().Count() == 12);
  for (const Ref<Toy>& toy : Scene::FindComponents<Toy>()) CHECK_MESSAGE(toy->GetSurface(), toy->GetName());
}

TEST("A finger reaches every scene of the showroom from the lobby, and comes back") {
  EnterShowroomScene("lobby");
  for (const auto& file : std::filesystem::directory_iterator("content/showroom")) {
    const std::string name = file.path().stem();
    if (!file.is_regular_file() || name == "lobby" || name == "import") continue;

    Ref<SceneDoor> wayIn;
    for (const Ref<SceneDoor>& door : Scene::FindComponents<SceneDoor>()) {
      if (door->GetScene() == "showroom/" + name) wayIn = door;
    }
    REQUIRE_MESSAGE(wayIn, "The lobby has no door to " << name);
    PlayLines(Format("tap {0}\nuntil no object Lobby 1\nwait 0.1", wayIn->GetName()));
    PlayLines(Format("tap {0}\nuntil object Lobby 1", Scene::FindComponent<SceneDoor>()->GetOwner()->GetPath()));
  }
}
