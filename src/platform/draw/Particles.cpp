/*
 * Emits, moves and draws the small pictures of one object. Update collects time, moves and ages
 * the particles, removes the dead and then has EmitDue work out how many new ones follow.
 * Positions are local to the object while followsObject is set and world positions otherwise, so
 * Emit, PullTo and Draw all have to treat that flag alike.
 */
#include "platform/draw/Particles.h"

#include <cmath>
#include <utility>

#include "platform/base/Angle.h"
#include "platform/base/Time.h"
#include "platform/draw/Renderer.h"

REGISTER_CLASS(Particles)

static Vector2 TowardsDegrees(float degrees) {
    float angle = degrees / DegreesPerRadian;
    return {std::cos(angle), std::sin(angle)};
}

static float DegreesOf(Vector3 direction) {
    return std::atan2(direction.y, direction.x) * DegreesPerRadian;
}

void Particles::OnEnable() {
    WorldGraphic::OnEnable();
    if (playOnEnable) Play();
}
void Particles::OnDisable() {
    WorldGraphic::OnDisable();
    isPlaying = false;
    Clear();
}

void Particles::Play() {
    isPlaying = true;
    time = due = 0;
    if (delay <= 0) Emit(burst);
}
void Particles::Stop() {
    isPlaying = false;
}
void Particles::Clear() {
    particles.clear();
}

void Particles::Emit(int count) {
    // What does not fit under `maximum` is dropped, not kept for later.
    for (; count > 0 && Count() < maximum; --count) {
        Vector2 position = area * Vector2{random.Value() - 0.5f, random.Value() - 0.5f};
        // Half the spread lies on either side: direction 90 and spread 60 give 60 degrees for a
        // draw of 0 and 120 for a draw of 1.
        Vector2 flight = TowardsDegrees(direction + spread * (random.Value() - 0.5f)) * Pick(speed);
        Particle particle{position, flight, 0, Pick(lifetime), Pick(size), 0, Pick(spin), color};
        // Draw does not apply the object's matrix to free particles, so place, flight and size
        // take it in here, once.
        if (!followsObject) {
            const Matrix& toWorld = object->LocalToWorld();
            particle.position = toWorld.Point(particle.position);
            particle.velocity = toWorld.Direction(particle.velocity);
            particle.size *= toWorld.y.Length();
        }
        particles.push_back(particle);
    }
}

void Particles::PullTo(Vector3 target, float distance) {
    if (followsObject) {
        // The distance comes in world units: at a scale of 2, 10 of them are 5 local ones.
        distance /= std::max(object->LocalToWorld().y.Length(), 1e-6f);
        target = object->ToLocal(target);
    }
    for (Particle& particle : particles) {
        Vector3 way = target - particle.position;
        particle.velocity = {};
        // Those that arrive are only aged here; Update removes them.
        if (way.Length() <= distance + 1)
            particle.age = particle.lifetime;
        else
            particle.position += way * (distance / way.Length());
    }
}

void Particles::Update() {
    step += float(realTime ? Time::RealDelta() : Time::Delta());
    if (step < leastStep) return;
    float seconds = std::exchange(step, 0);
    // Exponential, so that two steps of 0.01 seconds slow as much as one of 0.02.
    float slowing = std::exp(-drag * seconds);
    for (Particle& particle : particles) {
        particle.age += seconds;
        particle.velocity = particle.velocity * slowing;
        particle.velocity.y -= gravity * seconds;
        particle.position += particle.velocity * seconds;
        particle.rotation += particle.spin * seconds;
    }
    // Comes before EmitDue, so that the dead make room under `maximum`.
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.lifetime; });
    if (isPlaying) EmitDue(seconds);
}

void Particles::EmitDue(float seconds) {
    float before = time - delay;
    time += seconds;
    float now = time - delay;
    if (now <= 0) return;
    if (before < 0 && delay > 0) Emit(burst);

    float end = looping ? now : std::min(now, duration);
    // At rate 20, frames of 0.016 seconds add 0.32 each; the fourth reaches 1.28, emits one and
    // leaves 0.28.
    due += std::max(end - std::max(before, 0.0f), 0.0f) * rate;
    int count = int(std::min(due, float(maximum)));
    due -= float(count);
    Emit(count);
    if (now < duration) return;
    isPlaying = looping;
    // A round ends when the count of whole durations grows, as from 1.98 to 2.01 at duration 1.
    if (looping && burst > 0 && duration > 0 &&
        std::floor(now / duration) > std::floor(std::max(before, 0.0f) / duration))
        Emit(burst);
}

void Particles::Draw(const Matrix& view, float alpha) {
    Matrix space = followsObject ? view * object->LocalToWorld() : view;
    for (const Particle& particle : particles) {
        float life = particle.age / particle.lifetime;
        float length = particle.size * (1 + (endSize - 1) * life);
        Color shown = particle.color * colorOverLife.Evaluate(life);
        float rotation = pointsAhead ? DegreesOf(particle.velocity) : particle.rotation;
        Matrix transform = space * Matrix::TRS(particle.position, {0, 0, rotation}, {1, 1, 1});
        Renderer::DrawSprite(sprite.get(), transform, {-length / 2, -length / 2, length, length},
                             shown.WithAlpha(shown.a * alpha), material.get());
    }
}
