#pragma once

#include <functional>

#include "engine/assets/Asset.h"
#include "engine/assets/AssetReference.h"
#include "game/states/SceneStateMachine.h"

namespace Corvane::SceneStateMachine {

/// What a layer can show: templates, and the controller among their components.
class State : public Record {
 public:
  static constexpr uint32_t StateConstantToId(uint32_t stateConstant) { return stateConstant & 0x00FFFFFF; }

  uint32_t GetId() const { return _id; }
  const std::string& GetName() const { return _name; }
  /// Whether it is the state of a layer that shows nothing.
  bool IsDefault() const { return _isDefault; }
  Ref<Asset> GetCustomData() const { return _customData; }
  const std::string& GetSceneStateControllerTypeName() const { return _sceneStateControllerTypeName; }
  /// The shipped ones, then those that are downloaded.
  List<IAssetReference> GetTemplatesToLoad() const;
  ReadOnlyList<AssetReference> GetShaderVariantCollectionsToPrewarm() const {
    return _shaderVariantCollectionsToPrewarm;
  }

 private:
  friend class Layer;

  std::string _sceneStateControllerTypeName;  // short or full
  std::string _name;
  List<AssetReference> _templatesToLoad;
  List<DlcReference> _dlcToLoad;
  List<AssetReference> _shaderVariantCollectionsToPrewarm;  // only by changes that are Async
  Ref<Asset> _customData;
  uint32_t _id = 0;

  bool _isDefault = false;

  FIELDS(Record, _sceneStateControllerTypeName, _name, _templatesToLoad, _dlcToLoad, _shaderVariantCollectionsToPrewarm,
         _customData, _id)
};

/// A group of states of one layer. Its file's name ends with "Context".
class Context : public Asset {
 public:
  ReadOnlyList<Shared<State>> GetStates() const { return _states; }

 private:
  List<Shared<State>> _states;

  FIELDS(Asset, _states)
};

/// One storey of the display. It shows one of its states at a time.
class Layer : public Record {
 public:
  static constexpr uint32_t StateConstantToLayerIndex(uint32_t stateConstant) { return stateConstant >> 24; }

  /// Makes a new default state and files the authored ones by id; of two with one id the later wins.
  void InitializeRuntime(int layerIndex);

  const std::string& GetName() const { return _name; }
  ReadOnlyList<Ref<Context>> GetContexts() const { return _contexts; }
  OrderedMap<uint32_t, Shared<State>> GetStates() const { return _states; }
  int GetLayerIndex() const { return _layerIndex; }

 private:
  std::string _name;
  List<Ref<Context>> _contexts;

  OrderedMap<uint32_t, Shared<State>> _states;
  int _layerIndex = 0;

  FIELDS(Record, _name, _contexts)
};

/// The layers of the game, bottom to top.
class StateMachine : public Asset {
 public:
  using IterateAllStatesDelegate =
      std::function<void(const std::string& layerName, const std::string& stateName, List<IAssetReference> assets,
                         ReadOnlyList<AssetReference> shaderVariantCollections)>;

  ReadOnlyList<Shared<Layer>> GetLayers() const { return _layers; }
  int GetModalOverlayLayerIndex() const { return _modalOverlayLayerIndex; }

  /// Logs an error and answers none when there is no such layer; so does the next.
  Shared<Layer> GetLayerByName(std::string_view layerName) const;
  Ref<Context> GetContextByName(Shared<Layer> layer, std::string_view contextName) const;
  /// The authored ones.
  void IterateAllStates(const IterateAllStatesDelegate& callback) const;

 private:
  List<Shared<Layer>> _layers;
  int _modalOverlayLayerIndex = -1;  // while that layer shows a state, no other changes

  FIELDS(Asset, _layers, _modalOverlayLayerIndex)
};

}  // namespace Corvane::SceneStateMachine
