/*
 * Checks how content becomes the fields of registered classes. One component, Cake, has a field of
 * each kind; the tests build it from JSON, copy it, resolve references from it and raise its
 * event. Each class lists its fields and base in FIELDS, and REGISTER makes it and its operations
 * known by name. The last test feeds in wrong content and compares the complete messages.
 */
#include "engine/core/Format.h"
#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "engine/math/Rect.h"
#include "engine/types/AuthoredEvent.h"
#include "tests/support/Templates.h"
#include "tests/support/Test.h"

namespace FieldsTest {

using namespace Engine;
using namespace Testing;

// The gap after Plain and the unnamed value 7 used below show that a number is kept as it is, even
// when no name belongs to it.
ENUM(Flavour, Plain, Sweet = 4);

struct Topping : Record {
  Ref<SceneObject> On;
  FIELDS(Record, On)
};
REGISTER(Topping)

struct Sprinkles : Topping {
  int Count = 1;
  // Naming Topping as the base brings in its fields too, so a Sprinkles can also be given "on".
  FIELDS(Topping, Count)
};
REGISTER(Sprinkles)

template <class T>
struct Layered : Record {
  T Top{};
  TEMPLATE_FIELDS(Record, Top)
};

// A type without FIELDS: Members names its own key, so content writes "p" and not "prices".
struct Receipt {
  List<int> Prices;

  template <class Json>
  void Members(Json& json) {
    json("p", Prices);
  }
};

struct Cake : Component {
  Flavour Taste = Flavour::Plain;
  Text Greeting;
  Color Icing;
  Rect Box;
  Curve Rise;
  Gradient Crust;
  Layered<Vector3> Tiers;
  List<Shared<Topping>> Toppings;
  OrderedMap<Flavour, std::optional<float>> Grams;
  Receipt Bought;
  Ref<Cake> Twin;
  AuthoredEvent<int> OnCut;

  // Left out of FIELDS, so content cannot set it and the list of known fields in error messages
  // does not show it.
  std::vector<std::string> Heard;

 private:
  void Ring() { Heard.push_back("ring"); }
  void Serve(int slices) { Heard.push_back(Format("serve {0}", slices)); }
  void Hand(Ref<SceneObject> guest, std::string_view words) {
    Heard.push_back(Format("{0} {1}", words, guest->GetName()));
  }

  FIELDS(Component, Taste, Greeting, Icing, Box, Rise, Crust, Tiers, Toppings, Grams, Bought, Twin, OnCut)
};
// Content may write the full name, or just "Cake" as long as no other class ends in that name.
REGISTER_AS("Bakery.Cake", Cake, &Cake::Ring, &Cake::Serve, &Cake::Hand)

TEST("every kind of field is read, and a copy shares none of them") {
  // A key may begin with a small or a capital letter. An element without "is" becomes the list's
  // own type, Topping, and null stays an empty entry. A vector with two numbers gets 0 for z.
  Ref<Cake> original = Build(R"({ "name": "Table", "children": [{ "name": "Plate" }], "components": [{
    "is": "Bakery.Cake", "taste": 7, "Greeting": "Hi", "icing": "#FF000080", "box": [1, 2, 3, 4],
    "rise": [[0, 1], [2, 3]], "crust": { "colors": [[0, "#000000"], [1, [1, 1, 1]]] }, "tiers": { "top": [5, 6] },
    "toppings": [{ "is": "Sprinkles", "count": 9, "on": "#Plate" }, {}, null],
    "grams": { "Sweet": 2.5, "Plain": null }, "bought": { "p": [3] } }] })")
                           ->GetComponent<Cake>();

  Ref<Cake> cake = Instantiate(original);
  // The original is emptied only after the copy is made, so anything shared would show up below.
  // The count has to change before the list is cleared, while the element can still be reached.
  original->Toppings[0].As<Sprinkles>()->Count = 0;
  original->Toppings.Clear();
  original->Grams.Clear();
  original->Bought.Prices.Clear();

  CHECK(cake->Taste == Flavour(7));
  CHECK(cake->Greeting == "Hi");
  CHECK(cake->Icing == Color::FromBytes(255, 0, 0, 128));
  CHECK(cake->Box == Rect{1, 2, 3, 4});
  // Halfway between the keys (0, 1) and (2, 3).
  CHECK(cake->Rise.Evaluate(1) == 2);
  CHECK(cake->Crust.Evaluate(0.5f).G == 0.5f);
  CHECK(cake->Tiers.Top == Vector3(5, 6, 0));
  CHECK(cake->Toppings[0].As<Sprinkles>()->Count == 9);
  // A reference inside the copied tree leads to the copy's own Plate, not to the original's.
  CHECK(cake->Toppings[0]->On == cake->GetTransform()->Find("Plate")->GetOwner());
  CHECK(!cake->Toppings[1].As<Sprinkles>());
  CHECK(!cake->Toppings[2]);
  CHECK(cake->Grams[Flavour::Sweet] == 2.5f);
  CHECK(cake->Bought.Prices[0] == 3);
}

TEST("a reference is looked for from its object outwards, or from the root") {
  // The search starts at Left. "#Tray" takes the nearer of two trays with the same name, a slash
  // after "#" starts at the root, and "#Left/Tray" is not found below Left itself, so the search
  // goes one level out to Shop.
  const std::pair<const char*, const char*> cases[] = {
      {"#", "Shop/Left"},
      {"#Tray", "Shop/Left/Tray"},
      {"#/Tray", "Shop/Tray"},
      {"#Tray:Cake", "Shop/Left/Tray"},
      {"#Left/Tray", "Shop/Left/Tray"},
      {"#/", "Shop"},
  };
  for (auto [written, path] : cases) {
    std::string tray = R"({ "name": "Tray", "components": [{ "is": "Cake" }] })";
    // The tray directly below Shop comes first, so a plain search from the top would return the
    // wrong one for "#Tray".
    Ref<SceneObject> shop = Build(R"({ "name": "Shop", "components": [{ "is": "Cake" }], "children": [)" + tray +
                                  R"(, { "name": "Left", "components": [{ "is": "Cake", "twin": ")" + written +
                                  R"(" }], "children": [)" + tray + "] }] }");
    CHECK(shop->GetTransform()->Find("Left")->GetComponent<Cake>()->Twin->GetOwner()->GetPath() == path);
  }
}

TEST("authored calls come first, with fixed arguments or the raiser's, and only they go into a copy") {
  // "Serve" without "with" receives the raised value; with a fixed 1 it ignores that value.
  Ref<Cake> original = Build(R"({ "children": [{ "name": "Mia" }], "components": [{ "is": "Cake", "onCut": [
    { "call": "Ring" }, { "call": "Serve" }, { "call": "Serve", "with": 1 }, { "call": "Hand", "with": ["#Mia", "for"] },
    { "target": "#Mia", "call": "SetActive", "with": false }] }] })")
                           ->GetComponent<Cake>();
  Connection added = original->OnCut.Add([&](int) { original->Heard.push_back("code"); });

  Ref<Cake> copy = Instantiate(original);
  // Renamed before the event is raised: hearing "for Leo" proves that "#Mia" was resolved to the
  // copy's child and not kept as a name.
  copy->GetTransform()->GetChild(0)->GetOwner()->SetName("Leo");
  copy->OnCut.Raise(8);
  CHECK(copy->Heard == std::vector<std::string>{"ring", "serve 8", "serve 1", "for Leo"});
  CHECK(!copy->GetTransform()->GetChild(0)->GetOwner()->IsActive());
  CHECK(original->Heard.empty());

  // "code" comes last although it was added to an event that already had its authored calls, and
  // the copy never heard it.
  original->OnCut.Raise(2);
  CHECK(original->Heard.back() == "code");
}

TEST("what is wrong in content is refused with its place") {
  // Until the class is known the place is given as components[0], after that by class name. A near
  // miss such as "Cacke" gets a suggestion, "Pie" gets none. "#/" does find the root, but that has
  // no Cake. An index follows onCut only where a list was written.
  const std::pair<const char*, const char*> cases[] = {
      {R"("is": "Pie")", R"(Lid.components[0].is: REGISTER names no class Pie, or more than one)"},
      {R"("is": "Cacke")", R"(Lid.components[0].is: REGISTER names no class Cacke, or more than one (it has: Cake))"},
      {R"("is": "Topping")", "Lid.components[0]: Topping is no component."},
      {R"("is": "Cake", "tast": 1)",
       "Lid.Cake.tast: Cake has no such field in its FIELDS (it has: enabled, taste, greeting, icing, box, "
       "rise, crust, tiers, toppings, grams, bought, twin, onCut)"},
      {R"("is": "Cake", "taste": "Sour")", R"(Lid.Cake.taste: "Sour" is no Flavour (it has: Plain, Sweet))"},
      {R"("is": "Cake", "box": [1, 2])", "Lid.Cake.box: 4 values are needed."},
      {R"("is": "Cake", "twin": "#Nowhere")", R"(Lid.Cake.twin: There is no "#Nowhere".)"},
      {R"("is": "Cake", "twin": "#/")", R"(Lid.Cake.twin: "#/" is no Cake.)"},
      {R"("is": "Cake", "toppings": [{}, { "is": "Cake" }])", "Lid.Cake.toppings[1].is: Cake is no Topping."},
      {R"("is": "Cake", "onCut": { "target": "#:Cake", "call": "Eat" })",
       R"(Lid.Cake.onCut.call: The target's REGISTER has no operation Eat (it has: SetEnabled, Ring, Serve, Hand))"},
      {R"("is": "Cake", "onCut": [{ "call": "Hand" }])", R"(Lid.Cake.onCut[0].call: Hand needs "with".)"},
      {R"("is": "Cake", "onCut": { "call": "Ring", "with": 1 })", "Lid.Cake.onCut.with: Ring takes 0 arguments."},
  };
  for (auto [component, message] : cases) {
    std::string json = std::string(R"({ "children": [{ "name": "Lid", "components": [{)") + component + "}] }] }";
    CHECK_THROWS_WITH_AS(MakeTemplate(json), message, ContentError);
  }
}

}  // namespace FieldsTest
