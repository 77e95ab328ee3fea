#pragma once

#include <optional>

#include "platform/draw/Texture.h"
#include "platform/object/Component.h"
#include "platform/reflect/Enum.h"

ENUM(PictureFit, Inside, Outside)  // all of it shows, or it fills everything and is cropped

// Looks at the world along z. `orthographicSize` is half the height that it sees.
class Camera : public Component {
public:
    CLASS(Camera, Component)
    FIELDS(orthographicSize, background, order)

    float orthographicSize = 540;
    Color background = Color::Black;
    int order = 0;
    std::shared_ptr<RenderTexture> target;  // draws there instead of on the screen

    // A picture, such as a video's, in front of all that it sees.
    struct Front {
        std::shared_ptr<Texture> texture;
        PictureFit fit = PictureFit::Inside;
    };
    Front front;
    void DrawFront() const;

    // The first active one whose object is tagged "MainCamera", else the first; null when absent.
    static Camera* Main();
    static std::vector<Camera*> All();  // active ones by order

    Vector2 TargetSize() const;  // pixels
    Matrix WorldToTarget() const;
    Vector3 WorldToScreen(Vector3 world) const;    // z: distance from the camera
    Vector3 ScreenToWorld(Vector3 screen) const;   // at the distance z
    Vector3 WorldToViewport(Vector3 world) const;  // 0..1

protected:
    void OnEnable() override;
    void OnDisable() override;
};

// Conversions between the screen and rectangles. `camera` is the canvas's EventCamera: null for an overlay,
// whose world units are screen pixels.
struct ScreenPoint {
    static Vector3 FromWorld(const Camera* camera, Vector3 world);
    static Vector3 ViewportToCanvas(Vector3 viewport, Vector2 canvasSize);  // ((x - 0.5) * width, ...)
    static bool ToLocal(const SceneObject* rect, Vector2 screen, const Camera* camera, Vector2& local);
    static bool ToWorld(const SceneObject* rect, Vector2 screen, const Camera* camera, Vector3& world);
    static bool IsInside(const SceneObject* rect, Vector2 screen, const Camera* camera);
};
