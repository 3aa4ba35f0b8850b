/*
 * Switches a building between wrapped and shown. Started takes the yard's manager and makes a
 * loader on it, then wraps; Toggle either wraps again or starts Unwrap, which waits for the
 * download and the load across frames.
 */
#include "game/showroom/BundlePlot.h"

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/scene/Template.h"
#include "engine/ui/Label.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/platform/assets/AssetManager.h"
#include "game/showroom/BundleYard.h"

namespace Corvane::Showroom {

void BundlePlot::Started() {
  _manager = GetComponentInParent<BundleYard>()->GetManager();
  _loader = MakeShared<Enterprise::AssetLoader>(_manager);
  Wrap();
}

void BundlePlot::Destroyed() {
  // There is no loader if the plot goes before Started has run.
  if (_loader) _loader->Dispose();
}

void BundlePlot::Toggle() {
  if (_shown) return Wrap();
  // A tap while the unwrapping still runs is ignored, so two never load at once.
  if (!_unwrapping || _unwrapping.IsDone()) _unwrapping = StopWith(this, Unwrap());
}

Task<> BundlePlot::Unwrap() {
  if (!_manager->IsDlcReady(_download)) {
    Shared<Enterprise::DownloadTracker> tracker;
    // Fills the tracker, which the loop then polls once a frame.
    _manager->DownloadDlcAndDependencies(_download, tracker);
    while (!tracker->_done) {
      _caption->SetText(Format("Downloading {0:F0} %", tracker->_progress * 100));
      co_await NextFrame();
    }
    if (tracker->_errored) {
      Log::Warning(*tracker->_errorString);
      _caption->SetText("Download failed");
      co_return;
    }
  }

  const Task<Ref<SceneObject>> load = _loader->LoadAsync<SceneObject>(_building);
  const Ref<SceneObject> building = co_await load;
  _shown = Instantiate(building, GetTransform());
  _wrapping->SetActive(false);
  _caption->SetText("Loaded");
}

void BundlePlot::Wrap() {
  // The instance goes before the loader unloads the assets it uses.
  if (_shown) DestroyNow(_shown);
  _loader->UnloadAllAndCancelAsyncLoads();
  _wrapping->SetActive(true);

  if (_manager->IsDlcReady(_download))
    return _caption->SetText(_download.RuntimeKeyIsValid() ? "Downloaded" : "Shipped");
  // Sizes come in bytes: 2048 are shown as 2 KB.
  _caption->SetText(Format("Missing: {0:F0} KB", _manager->GetMissingDlcAndDependenciesSize(_download) / 1024.0));
}

REGISTER(BundlePlot, &BundlePlot::Toggle)

}  // namespace Corvane::Showroom
