#include "tests/support/Templates.h"

#include "engine/core/Frame.h"

namespace Testing {
namespace {

using namespace Engine;

std::vector<Ref<Template>> madeTemplates;

void UnloadMadeTemplates() {
  for (Ref<Template> made : std::exchange(madeTemplates, {})) {
    if (made) made->Unload();
  }
}

}  // namespace

Ref<Template> MakeTemplate(std::string_view json) {
  JsonValue document = JsonValue::Parse(json);
  Ref<Template> made = madeTemplates.emplace_back(new Template);
  ContentReader reader;
  made->Outline(document);
  made->Read(document, reader);
  return made;
}

Ref<SceneObject> Build(std::string_view json) { return Instantiate(MakeTemplate(json)); }

ON_RESET(Assets, &UnloadMadeTemplates)

}  // namespace Testing
