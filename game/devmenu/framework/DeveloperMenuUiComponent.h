#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/devmenu/framework/DeveloperMenuPage.h"

namespace Engine {
class Camera;
class CanvasGroup;
class Image;
class Label;
class ScrollView;
}  // namespace Engine

namespace Corvane::DeveloperMenu {

class DeveloperMenuElementUiComponent;

/// The templates of all views.
class DeveloperMenuUiElementCollection : public Asset {
 public:
  /// The first one for exactly this class, or none.
  Ref<DeveloperMenuElementUiComponent> GetElementViewTemplate(const Shared<DeveloperMenuElement>& element) const;

 private:
  List<Ref<DeveloperMenuElementUiComponent>> _elements;

  FIELDS(Asset, _elements)
};

/// The page's title, and the ways back, out and to the settings.
class DeveloperMenuNavigationHeaderUiComponent : public Component {
 public:
  void Refresh(const Shared<DeveloperMenuPage>& page);

 private:
  Ref<Label> _pageTitleText;
  Ref<Label> _previousPageTitleText;
  Ref<SceneObject> _previousPageButton;
  Ref<Image> _previousPageIcon;
  Ref<Image> _settingsIcon;
  Ref<Image> _exitIcon;

  FIELDS(Component, _pageTitleText, _previousPageTitleText, _previousPageButton, _previousPageIcon, _settingsIcon,
         _exitIcon)
};

/// Remembers how far each page was scrolled, for as long as the menu lives.
class DeveloperMenuScrollPositionAdjusterComponent : public Component {
 public:
  /// Before the page is drawn.
  void OnPageOpen(const Shared<DeveloperMenuPage>& page);
  /// After the page is drawn: scrolls to where it was left, or to its top.
  void RestorePosition();

 private:
  Ref<ScrollView> _scrollRect;

  OrderedMap<std::string, float> _scrollPositionMap;  // by page id: units from the top
  std::string _currentPageId;

  FIELDS(Component, _scrollRect)
};

/// Carries the opacity of the menu and of the veil behind it.
class DeveloperMenuSettingsUiComponent : public Component {
 public:
  float GetMinOpacity() const { return _minOpacity; }
  float GetMaxOpacity() const { return _maxOpacity; }
  void SetOpacity(float opacity);

 private:
  Ref<CanvasGroup> _canvasGroup;
  float _minOpacity = 0.1f;
  float _maxOpacity = 1;

  FIELDS(Component, _canvasGroup, _minOpacity, _maxOpacity)
};

/// Draws a page: the header, and a view for each element. Its object is active while the menu is shown.
class DeveloperMenuUiComponent : public Component {
 public:
  Event<> OnCloseButtonPressedCallback;
  Event<> OnPreviousPageButtonPressedCallback;
  Event<> OnSettingsButtonPressedCallback;

  Ref<DeveloperMenuSettingsUiComponent> GetSettingsUi() const { return _developerMenuSettingsUiComponent; }

  void Render(const Shared<DeveloperMenuPage>& page);

  // For the header's buttons.
  void OnCloseButtonPressed() { OnCloseButtonPressedCallback.Raise(); }
  void OnPreviousPageButtonPressed() { OnPreviousPageButtonPressedCallback.Raise(); }
  void OnSettingsButtonPressed() { OnSettingsButtonPressedCallback.Raise(); }

 protected:
  void Update() override;

 private:
  void DrawElements(const Shared<DeveloperMenuPage>& page);

  Ref<DeveloperMenuUiElementCollection> _collection;
  Ref<DeveloperMenuNavigationHeaderUiComponent> _navigationHeaderUiComponent;
  Ref<DeveloperMenuSettingsUiComponent> _developerMenuSettingsUiComponent;
  Ref<DeveloperMenuScrollPositionAdjusterComponent> _developerMenuScrollPositionAdjusterComponent;
  Ref<Transform> _content;
  Ref<Image> _headerBackground;
  Ref<Image> _bodyBackground;

  List<Ref<DeveloperMenuElementUiComponent>> _elements;  // of the page that is shown, in its order
  Connection _rebuilt;

  FIELDS(Component, _collection, _navigationHeaderUiComponent, _developerMenuSettingsUiComponent,
         _developerMenuScrollPositionAdjusterComponent, _content, _headerBackground, _bodyBackground)
};

}  // namespace Corvane::DeveloperMenu
