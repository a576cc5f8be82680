/*
 * Plays timelines by applying the properties of their keys to nodes, driven by timers on the root
 * node. run() stops what is playing, gathers a channel for each node and property, shows the start
 * and sets the timers for frames, calls and the end. show() brings the channels to a given time.
 * At the end the timeline that is named as next takes over, or else the caller's function runs.
 */
#include "engine/scene/Timelines.h"

#include <algorithm>

#include "engine/Node.h"
#include "engine/scene/ParsedScene.h"

namespace {

// The key must have the property, as the result isn't checked. run() sees to that by adding a key
// only to channels of properties it names.
const SceneValue& valueAt(const SceneKey& key, const ScenePropertyKind* kind) {
    return std::find_if(key.properties.begin(), key.properties.end(),
                        [&](const SceneProperty& property) { return property.kind == kind; })
        ->value;
}

// Blends the numbers only; the text stays that of `from`. Halfway from "2" to "4,6" gives 3, 4,
// because the single 2 stands for both.
SceneValue between(const SceneValue& from, const SceneValue& to, float t) {
    SceneValue value = from;
    value.count = std::max(from.count, to.count);
    // "scale=2" stands for "scale=2,2".
    const auto numberOf = [](const SceneValue& each, int i) { return each.numbers[each.count == 1 ? 0 : i]; };
    for (int i = 0; i < value.count; ++i)
        value.numbers[i] = numberOf(from, i) + (numberOf(to, i) - numberOf(from, i)) * t;
    return value;
}

constexpr const char* Frames = "timeline";
constexpr const char* End = "timeline end";
// The index gives each call a timer name of its own, which stop() can build again.
std::string callTimer(std::size_t index) { return "timeline call " + std::to_string(index); }

}  // namespace

Timelines::Timelines(std::shared_ptr<const ParsedScene> scene, Node& root, std::vector<Actor> actors,
                     Calls calls)
    : m_scene(std::move(scene)), m_root(&root), m_actors(std::move(actors)), m_calls(std::move(calls)) {}

const SceneTimeline* Timelines::find(std::string_view name) const {
    const auto& all = m_scene->timelines;
    const auto found =
        std::find_if(all.begin(), all.end(), [&](const SceneTimeline& other) { return other.name == name; });
    return found == all.end() ? nullptr : &*found;
}

// Drops the finishing function without calling it. The channels go even when the root is gone, and
// then there are no timers left to stop.
void Timelines::stop() {
    m_channels.clear();
    m_finished = nullptr;
    if (!m_root) return;
    m_root->stopTimer(Frames);
    m_root->stopTimer(End);
    std::size_t most = 0;
    // Which timeline was playing isn't kept, so this stops as many call timers as the longest list
    // of calls could have set.
    for (const SceneTimeline& timeline : m_scene->timelines) most = std::max(most, timeline.calls.size());
    for (std::size_t i = 0; i < most; ++i) m_root->stopTimer(callTimer(i));
}

bool Timelines::run(std::string_view name, std::function<void()> finished) {
    const SceneTimeline* timeline = find(name);
    if (!timeline || !m_root) return false;
    // Has to come before m_finished is set, since stop() clears it.
    stop();
    m_finished = std::move(finished);
    m_time = 0;
    for (const Actor& actor : m_actors) {
        for (const SceneKey& key : actor.line->keys) {
            if (key.timeline != name) continue;
            for (const SceneProperty& property : key.properties) {
                auto channel = std::find_if(m_channels.begin(), m_channels.end(), [&](const Channel& other) {
                    return other.node.get() == actor.node.get() && other.kind == property.kind;
                });
                if (channel == m_channels.end())
                    channel = m_channels.insert(channel, {actor.node, property.kind, {}});
                // show() walks the keys in this order, so those of a line have to be sorted by
                // time. They are held by pointer, so the lines must outlive the channels.
                channel->keys.push_back(&key);
            }
        }
    }
    // Puts the first moment on the nodes right away instead of waiting for a frame.
    show(0);

    // The timers hold this reference, so the object lives on while they do, even if its owner lets
    // go.
    const Ref<Timelines> self(this);
    m_root->everyFrame(Frames,
                       [self](double seconds) { self->show(self->m_time += static_cast<float>(seconds)); });
    for (std::size_t i = 0; i < timeline->calls.size(); ++i) {
        const auto& [time, call] = timeline->calls[i];
        // A call that nobody handles is passed over, but it still uses up its index.
        const auto handler = m_calls.find(call);
        if (handler != m_calls.end())
            m_root->once(time, callTimer(i), [root = m_root, run = handler->second] { run(*root); });
    }
    m_root->once(timeline->length, End, [self, timeline] {
        // The last frame may have fallen short of the end, so the final values are applied here.
        self->show(timeline->length);
        // Taken out before stop() would clear it, then handed on to the next timeline, so it runs
        // after the last one in the chain.
        const std::function<void()> done = std::move(self->m_finished);
        self->stop();
        if (!timeline->next.empty())
            self->run(timeline->next, done);
        else if (done)
            done();
    });
    return true;
}

void Timelines::show(float time) {
    for (Channel& channel : m_channels) {
        if (!channel.node) continue;
        // Becomes the last key whose time has come: with keys at 0, 1 and 2, time 1.5 gives 1. It
        // stays -1 before the first key, and the node is left alone.
        int at = -1;
        while (at + 1 < static_cast<int>(channel.keys.size()) && channel.keys[at + 1]->time <= time) ++at;
        if (at < 0) continue;
        const SceneKey& key = *channel.keys[at];
        const bool isLast = at + 1 == static_cast<int>(channel.keys.size());
        if (!channel.kind->glides || isLast) {
            // Applied once on arrival and not on each frame, so what other code sets afterwards
            // isn't overwritten.
            if (channel.reached != at) channel.kind->apply(*channel.node, valueAt(key, channel.kind));
        } else {
            const SceneKey& next = *channel.keys[at + 1];
            // Can't divide by zero, as the next key lies after `time` and this one doesn't. With
            // keys at 1 and 3, time 1.5 gives 0.25.
            float t = (time - key.time) / (next.time - key.time);
            if (key.easing) t = key.easing(t, key.easingParameter);
            channel.kind->apply(*channel.node,
                                between(valueAt(key, channel.kind), valueAt(next, channel.kind), t));
        }
        channel.reached = at;
    }
}
