// The world on the stage: layers over each other, seen through a camera that drags and zooms them.
//
//   Ref<IsoEngine> engine = Make<IsoEngine>();
//   engine->AddLayer(ground);   // each one above the former
//   engine->MoveCamera(250, -40);
//
// The camera's place is the point of the unzoomed picture that is shown in the middle of the stage. Nothing
// here runs by itself: a world in which nothing moves costs nothing.
#pragma once

#include "iso/GridDisplay.h"

namespace iso {

class IsoEngine : public platform::Container {
 public:
  static constexpr double ZOOM_IN_LIMIT = 5, ZOOM_OUT_LIMIT = 0.1;
  // A touch that moved the camera farther than this was no tap.
  static constexpr int MOST_TAP_DISTANCE = 6;

  void Construct() override;

  void AddLayer(const Ref<GridDisplay>& layer);
  void RemoveLayer(const Ref<GridDisplay>& layer);  // which isn't disposed
  const std::vector<Ref<GridDisplay>>& Layers() const { return fLayers; }
  Ref<GridDisplay> GetLayerByName(const std::string& name) const;  // null when there is none
  Ref<IIsoDisplay> GetSpriteByLayerName(const std::string& layer, const std::string& name) const;  // the same
  // Lies under all layers and goes with the camera. The former one isn't disposed; null leaves none.
  void SetBackground(const Ref<DisplayObject>& background, double x = 0, double y = 0);

  double CameraX() const { return fCamera.x; }
  double CameraY() const { return fCamera.y; }
  void SetCameraX(double value) { MoveCamera(value, fCamera.y); }
  void SetCameraY(double value) { MoveCamera(fCamera.x, value); }
  void MoveCamera(double x, double y);
  double CurrentZoom() const { return fScene->scaleX(); }
  void SetCurrentZoom(double value);  // within the limits; the middle stays where it is

  // How far the present touch has moved the camera, in whole units; 0 when there is none.
  int CameraDragDistance() const;
  bool IsDraggingCamera() const { return CameraDragDistance() > MOST_TAP_DISTANCE; }

  // Where no entity stands the world itself is touched.
  Ref<DisplayObject> hitTest(const Point& local, bool forTouch = false) override;

 protected:
  void DoDispose() override;

  // Every touch on the world, after the entity that was touched. Here a touch drags the camera.
  virtual void OnTouch(platform::TouchEvent& event);
  virtual void OnBackgroundTouch(platform::TouchEvent&) {}  // after it, while there is a background
  void BeginDrag(const platform::Touch& touch);
  void Drag(const platform::Touch& touch);
  void EndDrag() { fDrag.reset(); }

 private:
  void Centre();
  void PlaceBackground();

  const Ref<Container> fScene = Make<Container>();
  std::vector<Ref<GridDisplay>> fLayers;
  Ref<DisplayObject> fBackground;
  Point fCamera, fBackgroundPlace;
  struct DragStart {
    Point touch, camera;
  };
  std::optional<DragStart> fDrag;
  Connection fOnResize;
};

}  // namespace iso
