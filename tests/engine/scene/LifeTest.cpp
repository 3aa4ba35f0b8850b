/*
 * Checks the life of objects and components: the order of callbacks, deferred and immediate
 * destruction, sleeping copies, scene changes and searches. Witness writes each callback to the
 * shared diary, and Told hands over what was written since the last call and empties it. Through
 * mischief a case plants a deed that runs inside one chosen callback. Family clears both and so
 * has to come before a case plants anything.
 */
#include <map>

#include "engine/core/Task.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"

namespace LifeTest {

using namespace Engine;
using namespace Testing;

std::string diary;
std::map<std::string, std::function<void(Ref<Component>)>> mischief;  // by what would be written to the diary

/// Writes its callbacks to the diary.
class Witness : public Component {
 protected:
  void Created() override { Note("Created"); }
  void Enabled() override { Note("Enabled"); }
  void Started() override { Note("Started"); }
  // Fixed steps leave no entry, so the expected diaries don't depend on how many fall into a
  // frame.
  void FixedUpdate() override { Misbehave(GetName() + ".FixedUpdate"); }
  void Update() override { Note("Update"); }
  void LateUpdate() override { Note("Late"); }
  void Disabled() override { Note("Disabled"); }
  void Destroyed() override { Note("Destroyed"); }
  void ApplicationPaused(bool) override { Note("Paused"); }

 private:
  // Reached by its name through Scene::Send, for which it is given to REGISTER below.
  void Hear(Text words) { Note(*words); }

  void Note(const std::string& callback) {
    std::string entry = GetName() + "." + callback;
    // Written before the deed runs, so the entry stands even if the deed destroys the component or
    // throws.
    diary += entry + " ";
    Misbehave(entry);
  }

  void Misbehave(const std::string& entry) {
    // The deed is taken out of the map before it is called. It therefore runs once, even if it
    // brings about the same callback again, and may outlive its component.
    if (auto deed = mischief.extract(entry)) deed.mapped()(this);
  }

  FIELDS(Component)
};
REGISTER(Witness, &Witness::Hear)

struct EarlyWitness : Witness {
  // A lower number updates earlier, so E comes before A and B although it is made last.
  static constexpr int UpdateOrder = -1;
};

std::string Told() { return std::string(Trim(std::exchange(diary, ""))); }

Ref<Template> Family() {
  // C is inactive and so stays out of the diary, unless a case were to wake it.
  diary.clear();
  mischief.clear();
  return MakeTemplate(R"({ "name": "A", "components": [{ "is": "Witness" }], "children": [
    { "name": "B", "components": [{ "is": "Witness" }] },
    { "name": "C", "active": false, "components": [{ "is": "Witness" }] }] })");
}

size_t CountOf(std::string_view entry) {
  size_t count = 0;
  for (size_t at = 0; (at = diary.find(entry, at)) != diary.npos; ++at) ++count;
  return count;
}

TEST("callbacks come in their order, from making to ending") {
  Ref<SceneObject> a = Instantiate(Family());
  CHECK(Told() == "A.Created A.Enabled B.Created B.Enabled");
  SceneObject::Create("E")->AddComponent<EarlyWitness>();
  // Throws away the entries of the making, so that the next comparison begins with the frame.
  Told();
  Step();
  CHECK(Told() == "E.Started A.Started B.Started E.Update A.Update B.Update E.Late A.Late B.Late");
  DestroyNow(Scene::Find("E"));
  Told();

  a->SetActive(false);
  Step();
  a->SetActive(true);
  a->GetComponent<Witness>()->SetEnabled(false);
  Step();
  // Waking again brings Enabled but no second Started. A's witness is then switched off, so only B
  // updates.
  CHECK(Told() == "A.Disabled B.Disabled A.Enabled B.Enabled A.Disabled B.Update B.Late");

  Scene::TellPaused(true);
  CHECK(Scene::Send("A/B", "Hear", "Hello"));
  CHECK(!Scene::Send("B", "Ignore", "Hello"));
  // A's witness hears of the pause although it is switched off.
  CHECK(Told() == "A.Paused B.Paused B.Hello");

  Destroy(a);
  // Destroy waits for the end of the frame, so B still gets one update. A has no Disabled in the
  // diary below, as it was disabled before.
  CHECK(a);
  Step();
  CHECK(Told() == "B.Update B.Late B.Disabled A.Destroyed B.Destroyed");
  CHECK(!a);
  // A reference to something destroyed reads as empty and throws when used.
  CHECK_THROWS_AS(a->GetName(), NullReferenceError);
}

TEST("a copy that is made asleep begins when it is woken") {
  Ref<SceneObject> a = InstantiateAsleep(Family());
  Step();
  CHECK(Told() == "");
  a->Wake();
  CHECK(Told() == "A.Created A.Enabled B.Created B.Enabled");
}

TEST("a component may end itself, its object, its parent or the scene in any callback") {
  const std::function<void(Ref<Component>)> deeds[] = {
      [](Ref<Component> self) { DestroyNow(self); },
      [](Ref<Component> self) { DestroyNow(self->GetOwner()); },
      [](Ref<Component> self) { DestroyNow(self->GetTransform()->GetParent()->GetOwner()); },
      [](Ref<Component> self) { Destroy(self->GetTransform()->GetParent()->GetOwner()); },
      [](Ref<Component> self) { self->GetOwner()->SetActive(false); },
      [](Ref<Component>) { Scene::Close(); },
  };
  for (std::string callback :
       {"Created", "Enabled", "Started", "FixedUpdate", "Update", "Late", "Paused", "Disabled", "Destroyed"}) {
    for (const auto& deed : deeds) {
      Ref<Template> family = Family();
      mischief["B." + callback] = deed;
      Instantiate(family);
      // Several frames give a fixed step time to come. The calls after this bring about Paused,
      // Disabled and Destroyed, if B still lives.
      Step(4);
      Scene::TellPaused(true);
      Scene::Close();
      Step();

      INFO(callback, ": ", diary);
      // An empty map proves that the planted deed really ran.
      CHECK(mischief.empty());
      CHECK(CountOf("A.Destroyed") == 1);
      CHECK(CountOf("B.Destroyed") == 1);
      // However the family ends, whatever was enabled is disabled exactly once for it.
      CHECK(CountOf(".Enabled") == CountOf(".Disabled"));
      // The search starts one character behind the entry, so it finds only what B would write
      // after its end.
      CHECK(diary.find("B.", diary.find("B.Destroyed") + 1) == diary.npos);
      CHECK(Scene::GetRoots().IsEmpty());
    }
  }
}

TEST("what is destroyed at the very end of a frame doesn't see the next") {
  Ref<SceneObject> a = Instantiate(Family());
  EndOfFrame().WhenDone([a] { Destroy(a); });
  // One step must be enough: a Destroy at the end of the frame is still carried out in that frame.
  Step();
  CHECK(!a);
}

TEST("an error ends its one callback and is logged once") {
  Instantiate(Family());
  mischief["A.Update"] = [](Ref<Component>) { Ref<Transform>()->GetPosition(); };
  Step();
  ExpectError("NullReferenceError");
  // The error cuts short only A's Update. B still updates, and A still gets its LateUpdate in the
  // same frame.
  CHECK(Told().ends_with("A.Update B.Update A.Late B.Late"));
}

TEST("opening a scene ends all but what is kept") {
  Ref<Template> family = Family();
  Ref<SceneObject> old = Instantiate(family);
  Ref<SceneObject> kept = SceneObject::Create("Kept");
  kept->KeepAcrossScenes();
  Told();

  Scene::Open(family);
  // The old family ends completely before the new one is created, though both come from the same
  // template.
  CHECK(Told() == "A.Disabled B.Disabled A.Destroyed B.Destroyed A.Created A.Enabled B.Created B.Enabled");
  CHECK(!old);
  CHECK(kept);
  // The root of a template is no object of the scene and refuses to be destroyed.
  CHECK_THROWS_AS(DestroyNow(family->GetRoot()), InvalidOperationError);
}

TEST("searches go depth first below, and nearest first above") {
  Ref<Template> family = Family();
  // Inactive children are left out even in a template, so C isn't counted.
  CHECK(family->GetRoot()->GetComponentsInChildren<Witness>().Count() == 2);

  Ref<SceneObject> a = Instantiate(family);
  Ref<SceneObject> d = SceneObject::Create("D", a->GetTransform()->Find("B"));
  // D lies below B and is visited before C, which is why C is the last.
  CHECK(a->GetComponentsInChildren<Witness>(Inactive::Include).Last()->GetName() == "C");
  CHECK(d->GetComponentInParent<Witness>()->GetName() == "B");
  CHECK(a->GetTransform()->FindDeep("D") == a->GetTransform()->Find("B/D"));
  // A path may begin below the root, as B is itself a child of A.
  CHECK(Scene::Find("B/D") == d);
  CHECK(!Scene::Find("C"));
  CHECK_THROWS_WITH_AS(d->RequireComponent<Witness>(), "A/B/D has no Witness.", MissingComponentError);
}

}  // namespace LifeTest
