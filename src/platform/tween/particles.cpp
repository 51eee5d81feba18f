/*
 * Emits, moves and draws short-lived textured squares whose look comes from a JSON description.
 * Each step of the clock first ages and moves the particles that exist, drops those whose life is
 * over, and then adds new ones along the way the emitter has gone. Drawing changes no particle:
 * size and alpha are worked out from age and life each time, and all squares go to the painter in
 * one call.
 */
#include "platform/tween/particles.h"

#include <cmath>
#include <nlohmann/json.hpp>
#include <numbers>
#include <string>

#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/base/value.h"
#include "platform/display/painter.h"

namespace solvane {

static double degrees(double value) { return value * std::numbers::pi / 180; }
static double pick(Range range) { return range.least + (range.most - range.least) * Random::instance().next(); }

// ---- ParticleStyle

static void read(const Value& value, double& to) {
    // Anything but a finite number leaves the default standing, so a description may name just
    // what it changes.
    if (double number = asReal(value); std::isfinite(number)) to = number;
}
static void read(const Value& value, double (&to)[2]) {
    for (int i = 0; i < 2; ++i) read(entry(value, i), to[i]);
}
static void read(const Value& value, Range& to) {
    read(entry(value, 0), to.least);
    read(entry(value, 1), to.most);
}

ParticleStyle ParticleStyle::parse(std::string_view json) {
    ParticleStyle style;
    std::optional<Value> value = parseJson(json);
    if (!value) {
        logLine(LogLevel::error, "particles", "the description isn't JSON");
        return style;
    }
    read(member(*value, "rate"), style.rate);
    read(member(*value, "life"), style.life);
    read(member(*value, "speed"), style.speed);
    read(member(*value, "spin"), style.spin);
    read(member(*value, "gravity"), style.gravity);
    read(member(*value, "size"), style.size);
    read(member(*value, "alpha"), style.alpha);
    std::vector<Colour> colours;
    for (const Value& colour : member(*value, "colours")) {
        std::string text = asText(colour);  // "#RRGGBB"
        // Skips the "#" and reads six hex digits; text of another length is passed over.
        if (text.size() == 7) colours.push_back(static_cast<Colour>(std::strtoul(text.c_str() + 1, nullptr, 16)));
    }
    // emit() needs at least one colour to pick from, so an empty list doesn't replace the default.
    if (!colours.empty()) style.colours = std::move(colours);
    return style;
}

// ---- ParticleEmitter

ParticleEmitter::ParticleEmitter(ParticleStyle style, Ref<Texture> texture)
    : style_(std::move(style)), texture_(texture ? std::move(texture) : Texture::empty()) {
    setTouchable(false);
}

void ParticleEmitter::start() {
    // With fresh_ set, the next advance() begins the way at the current place, and nothing is
    // strewn between the old place and the new one.
    emitting_ = fresh_ = true;
    due_ = 0;
}

// Particles already out go on moving and ageing in advance().
void ParticleEmitter::pause() { emitting_ = false; }

void ParticleEmitter::setEmitter(double x, double y) { at_ = {x, y}; }

void ParticleEmitter::clear() { particles_.clear(); }

// The direction of flight is also the first rotation. `age` is above zero for a particle born
// before the end of the step.
void ParticleEmitter::emit(double x, double y, double age) {
    double direction = 2 * std::numbers::pi * Random::instance().next();
    double speed = pick(style_.speed);
    auto colour = static_cast<std::size_t>(Random::instance().next() * static_cast<double>(style_.colours.size()));
    particles_.push_back({x, y, speed * std::cos(direction), speed * std::sin(direction), direction,
                          degrees(pick(style_.spin)), age, pick(style_.life), style_.colours[colour]});
}

void ParticleEmitter::advance(double seconds) {
    for (Particle& p : particles_) {
        p.age += seconds;
        // Speed changes before place, so this step's gravity already counts in this step's
        // movement.
        p.speedY += style_.gravity * seconds;
        p.x += p.speedX * seconds;
        p.y += p.speedY * seconds;
        p.rotation += p.spin * seconds;
    }
    std::erase_if(particles_, [](const Particle& p) { return p.age >= p.life; });

    if (fresh_) before_ = at_;
    fresh_ = false;
    if (emitting_) {  // evenly spread over the way since the last step, so that a fast shell leaves no gaps
        const double fresh = style_.rate * seconds;
        due_ += fresh;
        while (due_ >= 1) {
            due_ -= 1;
            // With rate 100, a step of 0.05 s and 0.5 left over, due_ becomes 5.5. Five particles
            // follow at shares 0.1, 0.3, 0.5, 0.7 and 0.9 of the way, aged 0.045 down to 0.005 s,
            // and 0.5 stays for the next step.
            double share = 1 - due_ / fresh;
            emit(before_.x + (at_.x - before_.x) * share, before_.y + (at_.y - before_.y) * share,
                 (1 - share) * seconds);
        }
    }
    // Kept up while paused too, so the way is never longer than one step.
    before_ = at_;
}

Rect ParticleEmitter::ownBounds() const {
    if (particles_.empty()) return {at_.x, at_.y, 0, 0};
    double left = particles_[0].x, right = left, top = particles_[0].y, bottom = top;
    for (const Particle& p : particles_) {
        left = std::min(left, p.x), right = std::max(right, p.x);
        top = std::min(top, p.y), bottom = std::max(bottom, p.y);
    }
    // Takes the larger end of the size for every particle instead of working out each one's own.
    double half = std::max(style_.size[0], style_.size[1]) / 2;
    return {left - half, top - half, right - left + 2 * half, bottom - top + 2 * half};
}

void ParticleEmitter::draw(Painter& painter) {
    const Texture::Units& t = texture_->units();
    corners_.clear();
    for (const Particle& p : particles_) {
        double share = p.age / p.life;
        double half = (style_.size[0] + (style_.size[1] - style_.size[0]) * share) / 2;
        auto alpha = static_cast<float>(style_.alpha[0] + (style_.alpha[1] - style_.alpha[0]) * share);
        // Half the side is already in c and s. At rotation 0, s is 0 and the corners are (-half,
        // -half), (half, -half), (half, half) and (-half, half).
        double c = half * std::cos(p.rotation), s = half * std::sin(p.rotation);
        auto corner = [&](double dx, double dy, float u, float v) {
            corners_.push_back({static_cast<float>(p.x + dx), static_cast<float>(p.y + dy), u, v, alpha, p.colour});
        };
        corner(-c + s, -s - c, t.left, t.top);
        corner(c + s, s - c, t.right, t.top);
        corner(c - s, s + c, t.right, t.bottom);
        corner(-c - s, -s + c, t.left, t.bottom);
    }
    if (!corners_.empty()) painter.quads(*texture_, corners_);
}

void ParticleEmitter::dispose() {
    // Off the clock first, so that it no longer advances a node that is disposed of.
    leaveClock();
    Node::dispose();
}

}  // namespace solvane
