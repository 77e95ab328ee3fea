#pragma once

#include "platform/draw/Gradient.h"
#include "platform/draw/Sprite.h"
#include "platform/draw/WorldGraphic.h"
#include "platform/text/Random.h"

// A particle emitter: small pictures come out of its object, fly and fade. It plays each time the object
// becomes active, unless told not to. `color` is that of new particles.
class Particles : public WorldGraphic {
public:
    CLASS(Particles, WorldGraphic)
    FIELDS(sprite, playOnEnable, looping, duration, delay, rate, burst, maximum, lifetime, speed, direction,
           spread, area, size, endSize, spin, gravity, drag, colorOverLife, followsObject, pointsAhead,
           realTime, leastStep)
    METHODS(Play, Stop, Clear, Emit)

    void Play();   // from the beginning; those in the air stay
    void Stop();   // no new ones; those in the air fly on
    void Clear();  // removes all immediately
    void Emit(int count);
    void PullTo(Vector3 target, float distance);  // all in the air, in the world; what arrives is gone
    bool IsPlaying() const { return isPlaying; }
    int Count() const { return int(particles.size()); }

    struct Between {
        float least = 0, most = 0;
        FIELDS(least, most)
    };

    std::shared_ptr<Sprite> sprite;  // null: squares
    bool playOnEnable = true;
    bool looping = false;
    float duration = 1, delay = 0;  // seconds in which new ones come, and before the first
    float rate = 20;                // new ones a second
    int burst = 0;                  // as many together at the beginning
    int maximum = 1000;             // in the air
    Between lifetime{1, 1};         // seconds
    Between speed{100, 100};        // units a second
    float direction = 90;           // degrees: 0 flies right, 90 up
    float spread = 360;             // the angle over which they are spread
    Vector2 area;                   // the box that they start in
    Between size{16, 16};           // units
    float endSize = 1;              // what becomes of the size, as a factor
    Between spin;                   // degrees a second
    float gravity = 0;              // units a second, each second, downwards
    float drag = 0;                 // the part of the speed that the air takes, each second
    Gradient colorOverLife;
    bool followsObject = true;  // else they stay in the world where they came out
    bool pointsAhead = false;   // the picture's right side shows where a particle flies
    bool realTime = false;      // goes on at time scale 0
    // Seconds for which they stand still at least. Where they fill the screen, 0.025 halves the work: they
    // move in every second frame then.
    float leastStep = 0;

    void Draw(const Matrix& view, float alpha) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

private:
    struct Particle {
        Vector3 position, velocity;
        float age, lifetime, size, rotation, spin;
        Color color;
    };
    float Pick(Between range) { return random.Range(range.least, range.most); }
    void EmitDue(float seconds);

    std::vector<Particle> particles;
    Random random{1};  // its own, so that effects never change what the game draws by lot
    bool isPlaying = false;
    float step = 0;  // since they moved last
    float time = 0;  // since Play
    float due = 0;   // the part of the next particle that is due already
};
