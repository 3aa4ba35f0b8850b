#pragma once

#include <vector>

#include "engine/graphics/DrawState.h"
#include "engine/graphics/Geometry.h"
#include "engine/graphics/PictureChanges.h"
#include "engine/graphics/PropertyBlock.h"
#include "engine/graphics/gl/GpuPass.h"
#include "engine/math/Math.h"

namespace Engine {

class DrawingValues;
class Material;

/// How some triangles are drawn.
struct Drawing {
  Matrix4 ToWorld;
  Color Tint;
  Ref<Texture> Picture;        // without one the material's, else plain white; one that is gone draws nothing
  Rect PictureUv{0, 0, 1, 1};  // the part of it that other pictures are laid over: a sprite's place on its page
  Rect OpaquePart;             // where nothing shines through a geometry of upright quads, in its own units
  Rect EmptyPart;              // where nothing of an upright quad is seen
  Ref<Material> Look;          // without one: blended and lit
  std::span<const Ref<Material>> FurtherLooks;  // it is drawn once more with each
  const PropertyBlock* Properties = nullptr;    // these go before the material's
  std::optional<ClipRect> Clip;
  bool HasSmoothSides = false;  // the last pixel before v reaches 0 or 1 fades, so that a band shows no steps
};

/// A part of a target that is drawn in.
struct DrawnArea {
  PixelRect Place;   // in the pixels of the marks
  Vector2Int Shift;  // from there to the target's
  Matrix4 WorldToTarget;
  const std::vector<char>* Shown = nullptr;  // which drawings, by their number; without it, all
  bool UsesMasks = false;

  bool Shows(size_t number, const DrawnMark& mark) const {
    return (!Shown || (*Shown)[number]) && (UsesMasks || !mark.IsMask) && Place.Touches(mark.Place);
  }
};

/// Collects triangles in the order in which they are painted. What looks alike becomes one draw call, unless something
/// that was added in between lies over the same place.
class DrawList {
 public:
  /// Copies what it needs.
  void Add(const Geometry& geometry, const Drawing& drawing);

  bool IsEmpty() const { return _items.empty(); }
  bool UsesStencil() const;
  /// For the engine, once all is added, and when the stencil buffer holds 0 before: only who is cut by a mask's edge
  /// asks the buffer, and masks are only painted there.
  void SettleMasks();
  /// For the engine: sends the textures that it needs to the device. False when it stopped after so many new bytes.
  bool BringTextures(size_t mostBytes) const;
  /// Keeps the memory.
  void Clear();

  /// Draws into the target of the pass that has begun, and empties the list.
  void Submit(const Matrix4& worldToTarget);

  /// For the engine: adds what each drawing would do now to a picture of which only a part is seen, in their order.
  void Mark(const Matrix4& worldToPixels, const PixelRect& seen, std::vector<DrawnMark>& marks);
  /// For the engine: draws only within some areas, which don't overlap. The marks are the list's own.
  void DrawWithin(std::span<const DrawnArea> areas, DrawnMarks marks);

 private:
  /// What was added by one call.
  struct Item {
    size_t State;
    size_t FirstVertex;
    size_t VertexCount;
    size_t FirstIndex;
    size_t IndexCount;
    Vector4 Covered;   // its least x and y in the world, then its greatest
    Vector4 Hides;     // the part of that where nothing shines through, or nothing
    uint64_t Content;  // a number for its triangles
  };

  /// What raises or lowers the stencil buffer.
  struct Mask {
    size_t Item;
    Matrix4 FromWorld;
    Rect Shape;                                              // in its own units; outside of it nothing changes
    Rect Solid;                                              // inside of it all does
    Vector4 Cuts{Infinity, Infinity, -Infinity, -Infinity};  // a box round all who ask the buffer for its edge

    bool IsRectangle() const { return Solid == Shape; }
    bool IsUpright() const { return FromWorld[0].y == 0 && FromWorld[1].x == 0; }
    /// By how much it raises a box of the world, unless that is cut by its edge.
    std::optional<int> FindRise(const Vector4& box) const;
  };

  /// What is drawn of an item in one of the areas.
  struct Part {
    size_t FirstIndex;
    size_t IndexCount;
    bool FitsIn = false;  // so that it needs no limit there
  };

  /// One draw call.
  struct Batch {
    const DrawState* Shared;
    Vector4 Covered;
    std::vector<const Item*> Items;
  };

  void AddOnce(const Geometry& geometry, const Drawing& drawing);
  void Build(const Geometry& geometry, const Drawing& drawing);
  bool FindState(const Drawing& drawing, const DrawingValues& values);
  size_t KeepState();
  size_t KeepState(const DrawState& state);
  void AddVertices(const Geometry& geometry, const Drawing& drawing, const DrawingValues& values);
  void AddItem(Item item);
  void FitItem(Item& item) const;
  void PairTriangles(size_t firstIndex);

  // DrawList.Repeats.cpp
  static uint64_t FindSource(const Geometry& geometry, const Drawing& drawing);
  bool Repeat(uint64_t source);
  void Remember(uint64_t source, std::span<const Item> items);
  void KeepAsBefore();
  void ForgetOldTriangles();
  void Upload(std::vector<uint32_t>& indices) const;

  // DrawList.Packed.cpp
  bool CutToPackedPart(const Geometry& geometry, size_t firstVertex, const Texture& texture);
  void CutQuadToPackedPart(std::span<const GpuVertex> whole, const Texture& texture);

  // DrawList.Opaque.cpp
  bool IsOpaque(const Drawing& drawing, const DrawingValues& values) const;
  static Vector4 FindBox(const Rect& part, const Matrix4& toWorld);
  Vector4 FindHidden(const Geometry& geometry, const Drawing& drawing, const DrawingValues& values) const;
  void LeaveOutEmptyPart(const Item& item, const Drawing& drawing, const DrawingValues& values);
  void AddInParts(const Item& whole);
  void AddPartOfQuads(std::span<const GpuVertex> quads, const Vector4& part);
  void AddRimOfQuads(std::span<const GpuVertex> quads, const Vector4& inner);
  void DropHidden();

  // DrawList.Masks.cpp
  void CompareWithMasks(Item& item, std::span<Mask* const> raised);
  void DrawWithoutStencil(Item& item);
  void CutBy(Item& item, const Mask& mask, bool keepsInside);
  void AddQuadsInParts(std::span<const GpuVertex> quads, const Vector4& covered);
  void AddPartOfPair(std::span<const GpuVertex> corners, const Mask& mask, bool isInside);

  // DrawList.Seen.cpp
  void FindParts(std::span<const DrawnArea> areas, DrawnMarks marks);
  static bool FitsIn(const Item& item, const DrawnArea& area);
  Part CutToSeen(const Item& item, std::span<const PixelRect> seen, const DrawnArea& area);
  bool CanBeCut(const Item& item) const;
  bool ConsistsOfUprightQuads(const Item& item) const;

  // DrawList.Calls.cpp
  void DrawParts(std::span<const DrawnArea> areas, DrawnMarks marks);
  void AddToBatch(const Item& item);
  void AddIndices(const Batch& batch, size_t area, std::vector<uint32_t>& indices) const;

  std::vector<GpuVertex> _vertices;  // also of earlier items, which may come again
  std::vector<uint32_t> _indices;
  std::vector<DrawState> _states;
  std::vector<Item> _items;
  std::vector<Mask> _masks;  // in the order of their items
  Palette _palette;
  DrawState _state;  // of what is being added; a member, so that its memory serves again

  std::vector<Part> _parts;     // while it draws: one an area and item
  std::vector<Batch> _batches;  // the first so many are in use
  size_t _batchCount = 0;

  /// What has been added since the list was cleared, as it was before masks and others have changed it.
  struct Additions {
    std::vector<uint64_t> Sources;  // for each call a number for all that it was made of, or 0 if it can't come again
    std::vector<size_t> ItemEnds;
    std::vector<Item> Items;
  };
  Additions _added;

  /// The same of the time before, with what it refers to.
  struct {
    Additions Added;
    size_t Next = 0;  // the one that most likely comes now
    std::vector<DrawState> States;
    std::vector<size_t> StatesNow;  // their numbers in this list, or NoState
  } _before;
};

}  // namespace Engine
