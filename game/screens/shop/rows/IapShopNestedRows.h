/*
 * Gives rows with an inner list one shared course: the base class handles setup, scroll position
 * and tiles, and a subclass supplies the inner list and its content. SetData is final so that the
 * order of these steps holds for each subclass, which does its own part in Fill.
 */
#pragma once

// The rows of the main list that hold a list of their own.

#include "game/screens/shop/lists/IapShopNestedScrollers.h"
#include "game/screens/shop/rows/IapShopScrollerRowBase.h"

namespace Engine {
class Label;
}  // namespace Engine

namespace Corvane::World {

class NestedGridScrollerHelper;

/// Scrolled out of sight and back, it stands where it was left.
class IapShopNestedRow : public IapShopScrollerRowBase {
 public:
  // Must not be none, since SetData, Disabled and GatherPackViews use it without a test.
  virtual Ref<IapShopNestedScroller> GetNestedScroller() const = 0;

  void SetData(Shared<IapShopScrollerRowData> data) final;
  void GatherPackViews(List<Ref<IapPackView>>& views) const override { GetNestedScroller()->GatherPackViews(views); }

 protected:
  void Disabled() override;
  // Called from SetData once the inner list is initialized and before its scroll position is
  // restored. The data has to be of the class that the subclass expects.
  virtual void Fill(const Shared<IapShopScrollerRowData>& data) = 0;

 private:
  Ref<NestedGridScrollerHelper> _nestedGridScrollerHelper;

  // The row on show, held so that Disabled can write the position back to it. None until the first
  // SetData.
  Shared<IapShopNestedRowData> _data;

  FIELDS(IapShopScrollerRowBase, _nestedGridScrollerHelper)
};

class IapShopTopRow : public IapShopNestedRow {
 public:
  Ref<IapShopNestedScroller> GetNestedScroller() const override { return _iapShopTopRowScroller; }

 protected:
  void Fill(const Shared<IapShopScrollerRowData>& data) override;

 private:
  Ref<IapShopTopRowScroller> _iapShopTopRowScroller;

  FIELDS(IapShopNestedRow, _iapShopTopRowScroller)
};

class IapShopCategoryRow : public IapShopNestedRow {
 public:
  Ref<IapShopNestedScroller> GetNestedScroller() const override { return _iapShopCategoryRowScroller; }

 protected:
  void Fill(const Shared<IapShopScrollerRowData>& data) override;

 private:
  Ref<IapShopCategoryRowScroller> _iapShopCategoryRowScroller;
  Ref<Label> _listingCategoryTitle;

  FIELDS(IapShopNestedRow, _iapShopCategoryRowScroller, _listingCategoryTitle)
};

}  // namespace Corvane::World
