#include "game/Gameplay/activities/MiniGameChair.h"

namespace Corvane::World {

/// Where somebody sits to have the face painted.
class FacePaintingChair : public MiniGameChair {
 public:
  /// For the sign above it.
  void LoadFacePaintingMiniGame() { LoadMiniGame<FacePaintingMiniGameStateData>(); }
  void Begin() override { LoadFacePaintingMiniGame(); }

 private:
  uint32_t GetMiniGameState() const override { return FacePaintingMiniGameStateData::State; }

  FIELDS(MiniGameChair)
};

REGISTER(FacePaintingChair, &FacePaintingChair::LoadFacePaintingMiniGame)

}  // namespace Corvane::World
