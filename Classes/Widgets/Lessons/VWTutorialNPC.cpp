/*
 * Shows a speaking guide: a portrait, a text box with a tail towards her, and a button if someone
 * waits for an answer. createFromCCB sets portrait and text first, because the button's place
 * depends on the size of the box. Once she is on a tutorial overlay that has shown its targets,
 * keepClear weighs targets, portrait, button and dialog as obstacles and moves the box to the
 * cheapest place. Button and tail are then placed again, since both depend on where the box
 * stands.
 */
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"

#include <algorithm>
#include <cmath>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/VWidget.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"
#include "engine/Director.h"
#include "engine/core/Text.h"
#include "engine/text/LineBreaks.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/UITutorial.h"
#include "libs/richtext/RichText.h"

const ViewBindings<VWTutorialNPC> VWTutorialNPC::bindings = {
    {"m_pSpriteNpc", &VWTutorialNPC::m_pSpriteNpc}, {"m_pNodeText", &VWTutorialNPC::m_pNodeText},
    {"m_pSpriteBg", &VWTutorialNPC::m_pSpriteBg},   {"m_pLabelText", &VWTutorialNPC::m_pLabelText},
    {"m_pNodeOK", &VWTutorialNPC::m_pNodeOK},       {"m_pMenuItemOK", &VWTutorialNPC::m_pMenuItemOK},
    {"onMenuOK", &VWTutorialNPC::onMenuOK},
};

namespace {

constexpr float LineWidth = 540, ButtonGap = 8, StageEdge = 16;
constexpr float Untouchable = 100;  // The weight of what must stay free, before a dialog's or her own.

float widthOf(std::string_view text, const Label::Style& style) {
    return RichText::createText(text, {.font = style.font, .size = style.size})->realSize().width;
}

// What takes two lines breaks after the clause that leaves them most alike, not within a word.
std::string inEvenLines(const std::string& text, const Label::Style& style) {
    constexpr std::u32string_view ClauseEnds = U"，。！？；：";
    // Text that brings its own line breaks or holds "</Chr" is left as it stands.
    const bool isBroken = contains(text, "\r\n") || contains(text, "</Chr");
    const float whole = widthOf(text, style);
    if (isBroken || whole <= LineWidth) return text;
    std::size_t best = 0;
    // Lines of a and whole - a differ by |whole - 2a|, and the longer one fits while that is below
    // 2 * LineWidth - whole. For 900 the limit is 180: a break at 400 differs by 100 and gives 400
    // and 500, one at 340 differs by 220 and would leave 560. From 1080 on no break qualifies, and
    // the text stays as it is.
    float unevenness = 2 * LineWidth - whole;  // More than this, and one of them is too long.
    bool isMarked = false;
    for (std::string_view rest = text; !rest.empty();) {
        // Punctuation between "</" and ">" belongs to the markup; a break there would tear a tag
        // apart.
        if (rest.starts_with("</")) isMarked = true;
        const char32_t character = takeCharacter(rest);
        if (character == U'>') isMarked = false;
        // A copy, so that looking at the following character doesn't consume it.
        std::string_view next = rest;
        if (isMarked || rest.empty() || ClauseEnds.find(character) == ClauseEnds.npos ||
            clingTogether(character, takeCharacter(next)))
            continue;
        // Counted in bytes and taken after a whole character, so the cut can't split one.
        const std::size_t end = text.size() - rest.size();
        const float difference = std::abs(whole - 2 * widthOf(std::string_view(text).substr(0, end), style));
        if (difference >= unevenness) continue;
        unevenness = difference;
        best = end;
    }
    return best ? text.substr(0, best) + "\r\n" + text.substr(best) : text;
}

struct Obstacle {
    Rect box;
    float weight;  // Of each point of it that is covered.
};

Rect grown(const Rect& box, float by) {
    return {box.x - by, box.y - by, box.width + 2 * by, box.height + 2 * by};
}

float sharedArea(const Rect& a, const Rect& b) {
    // Each side is held at zero by itself: for boxes that are apart in both directions two
    // negative overlaps would multiply to a positive area.
    return std::max(0.f, std::min(a.right(), b.right()) - std::max(a.x, b.x)) *
           std::max(0.f, std::min(a.top(), b.top()) - std::max(a.y, b.y));
}

// The dialog in front, with the title that sits on its frame; empty on a page. Of one that leaves no room for
// the words only its title counts.
Rect dialogInFront(const Rect& words) {
    constexpr float Title = 40;
    const auto* dialog = dynamic_cast<const VWidget*>(viewInFront());
    Rect frame;
    // The largest visible child that is narrower than the dialog counts as its frame; one as wide
    // as the dialog, such as a backdrop, is passed over.
    for (const Ref<Node>& part : dialog ? dialog->children() : std::vector<Ref<Node>>())
        if (const Rect box = part->worldBox(); part->isVisible() && box.width < dialog->size().width &&
                                               box.width * box.height > frame.width * frame.height)
            frame = box;
    if (frame.width == 0) return frame;
    frame.height += Title;
    const Size stage = Director::DesignSize;
    // Room below, above, left or right of the frame is enough. A box 590 wide, for example, needs
    // 606 free points at one side.
    const bool hasRoom = std::max(frame.y, stage.height - frame.top()) >= words.height + StageEdge ||
                         std::max(frame.x, stage.width - frame.right()) >= words.width + StageEdge;
    // The top already includes the title, so this strip of 80 points reaches 40 above the frame
    // and 40 into it.
    return hasRoom ? frame : Rect{frame.x, frame.top() - 2 * Title, frame.width, 2 * Title};
}

std::vector<Obstacle> obstaclesAround(const std::vector<UITutorialTarget>& targets) {
    constexpr float Margin = 12;
    std::vector<Obstacle> obstacles;
    for (const UITutorialTarget& target : targets) {
        if (target.rect.width <= 0) continue;
        // What is lit may differ in size from the target itself, and it is the light that must
        // stay uncovered.
        const Rect light = target.spotlight ? target.spotlight->box() : target.rect;
        obstacles.push_back({grown(light, Margin), Untouchable});
        if (target.indicator) obstacles.push_back({grown(target.indicator->box(), Margin), Untouchable});
    }
    return obstacles;
}

// Of all places on the stage that cover the least the nearest to the wanted one.
Vec2 clearestPlace(Vec2 wanted, const Rect& speech, const std::vector<Obstacle>& obstacles) {
    constexpr float Step = 8;
    const Size stage = Director::DesignSize;
    // One covered point of weight 1 costs as much as moving one point further, so the box gives
    // way even to small overlaps, and to untouchable ones a hundred times sooner.
    const auto costOf = [&](Vec2 place) {
        const Rect covered{place.x + speech.x, place.y + speech.y, speech.width, speech.height};
        float cost = place.distance(wanted);
        for (const Obstacle& obstacle : obstacles)
            cost += obstacle.weight * sharedArea(covered, obstacle.box);
        return cost;
    };
    Vec2 best = wanted;
    float least = costOf(wanted);
    // Places are those of the text node, and speech lies relative to it: with speech.x at -295 the
    // first x is 311, which puts the left edge at 16. If the speech is larger than the stage
    // allows, the loops don't run and the wanted place stays.
    for (float x = StageEdge - speech.x; x <= stage.width - StageEdge - speech.right(); x += Step)
        for (float y = StageEdge - speech.y; y <= stage.height - StageEdge - speech.top(); y += Step)
            for (const Vec2 place : {Vec2{x, y}, {wanted.x, y}, {x, wanted.y}})
                if (const float cost = costOf(place); cost < least) least = cost, best = place;
    return best;
}

}  // namespace

Ref<VWTutorialNPC> guideSays(std::string_view key, const VWTutorialNPC::Staging& staging) {
    return VWTutorialNPC::createFromCCB(MLanguage::getStringTutorial(key), staging);
}

Ref<VWTutorialNPC> VWTutorialNPC::createFromCCB(const std::string& text, const Staging& staging) {
    const Ref<VWTutorialNPC> npc = loadView<VWTutorialNPC>("tutorial_npc.ccbi");
    if (!npc) return nullptr;
    npc->showPortrait(staging);
    npc->showText(text, staging.text);
    npc->m_then = staging.then;
    // A place of zero stands for no place given: the button then hangs below the box and moves
    // with it.
    npc->m_buttonFollows = staging.ok == Vec2{};
    if (staging.then) npc->showButton(npc->m_buttonFollows ? npc->belowText() : staging.ok);
    return npc;
}

Ref<Sprite> VWTutorialNPC::imageOfNPC() { return HeroPoses::imageOf("card_5012", HeroPoses::Pointing); }

void VWTutorialNPC::showPortrait(const Staging& staging) {
    m_pSpriteNpc->setVisible(staging.portrait != nullptr);
    if (!staging.portrait) return;
    // Unless the staging decides, she is mirrored when she stands left of the centre. The sign
    // goes into the horizontal scale: 0.8 becomes -0.8.
    const float side = staging.mirrored.value_or(staging.npc.x < View::SCREEN_CENTER().x) ? -1 : 1;
    m_pSpriteNpc->setPictureOf(*staging.portrait);
    m_pSpriteNpc->setScale(side * staging.portrait->scaleX(), staging.portrait->scaleY());
    m_pSpriteNpc->setPosition(staging.npc);
}

void VWTutorialNPC::showText(const std::string& text, Vec2 place) {
    constexpr float Margins = 50;
    at(m_pNodeText).place(place).visible(!text.empty());
    const Size size = RichText::inPlaceOf(m_pLabelText, inEvenLines(text, m_pLabelText->style()))->realSize();
    // Short texts don't shrink the box: it is at least 540 + 50 = 590 wide, and grows with a wider
    // text.
    m_pSpriteBg->setSize({std::max(size.width, LineWidth) + Margins, size.height + Margins});
}

void VWTutorialNPC::onEnter() {
    Layer::onEnter();
    addTail();
    auto* overlay = dynamic_cast<UITutorial*>(parent());
    if (!overlay) return;
    // The callback may come after she is gone, hence the weak reference. Without targets the box
    // stays where the staging put it.
    overlay->whenShown([overlay, self = Weak<VWTutorialNPC>(this)] {
        if (self && !overlay->shownTargets().empty()) self->keepClear(overlay->shownTargets());
    });
}

// The box moves off what she speaks about, and off the dialog that shows it, as little as that takes.
void VWTutorialNPC::keepClear(const std::vector<UITutorialTarget>& targets) {
    if (!m_pNodeText->isVisible()) return;
    std::vector<Obstacle> obstacles = obstaclesAround(targets);
    if (m_pSpriteNpc->isVisible()) obstacles.push_back({m_pSpriteNpc->box(), 1});
    const Size box = m_pSpriteBg->size(), button = m_pMenuItemOK->size();
    const Vec2 ok = m_pNodeOK->position();
    Rect speech{-box.width / 2, -box.height / 2, box.width, box.height};
    // A button that follows is part of what must find room: with a box 100 high and a button of 60
    // the rectangle grows from 100 to 168, downwards. One with a fixed place is an obstacle
    // instead.
    if (m_pNodeOK->isVisible() && m_buttonFollows) {
        speech.y -= ButtonGap + button.height;
        speech.height += ButtonGap + button.height;
    } else if (m_pNodeOK->isVisible()) {
        obstacles.push_back(
            {{ok.x - button.width / 2, ok.y - button.height / 2, button.width, button.height}, Untouchable});
    }
    obstacles.push_back({dialogInFront(speech), 1});
    m_pNodeText->setPosition(clearestPlace(m_pNodeText->position(), speech, obstacles));
    if (m_buttonFollows) m_pNodeOK->setPosition(belowText());
    addTail();
}

Vec2 VWTutorialNPC::belowText() const {
    // From centre to centre: half of both heights and the gap, so a box of 100 and a button of 60
    // are 88 apart.
    return m_pNodeText->position() -
           Vec2{0, (m_pSpriteBg->size().height + m_pMenuItemOK->size().height) / 2 + ButtonGap};
}

// At the side of the box that is nearest to her face.
void VWTutorialNPC::addTail() {
    // Runs on entering and after each move of the box, so the earlier tail has to go first.
    if (m_tail) m_tail->removeFromParent();
    if (!m_pSpriteNpc->isVisible() || !m_pNodeText->isVisible()) return;
    constexpr float FromCorner = 60, Reach = 8;
    const Size box = m_pSpriteBg->size();
    const Vec2 face = m_pSpriteNpc->position() - m_pNodeText->position();
    const float right = box.width / 2, top = box.height / 2;
    // Compares how far the face lies beyond the side and beyond the top or bottom. With half sizes
    // 295 and 50, a face at (-400, -120) is 105 and 70 beyond, so the tail goes to the left side.
    const bool isBeside = std::abs(face.x) - right > std::abs(face.y) - top;
    const Ref<Sprite> tail = Sprite::create("tutorial/tail.png");
    if (isBeside) {
        tail->setRotation(face.x < 0 ? 90.f : -90.f);
        tail->setPosition(std::copysign(right + Reach, face.x), 0);
    } else {
        tail->setFlipY(face.y > 0);
        // Keeps the tail 60 points from the corners; the floor of zero keeps the limits of the
        // clamp in order for a narrow box.
        const float furthest = std::max(0.f, right - FromCorner);
        tail->setPosition(std::clamp(face.x, -furthest, furthest), std::copysign(top + Reach, face.y));
    }
    m_pNodeText->addChild(tail, 1);
    m_tail = tail;
}

void VWTutorialNPC::showButton(Vec2 place) {
    constexpr int BeforeOverlay = -9999;
    at(m_pNodeOK).place(place).visible(true);
    m_pNodeOK->run(act::pulse(0.6, 1.06f));
    playEffect(m_pNodeOK,
               {.folder = "download/animates/common/", .name = "know_g", .blend = LightBlend, .loops = true});
    m_pMenuItemOK->parent()->setTouchPriority(BeforeOverlay);
}

void VWTutorialNPC::onMenuOK() {
    // An overlay that has been destroyed goes on fading, perhaps longer than the page that waited.
    const auto* overlay = dynamic_cast<UITutorial*>(parent());
    if (overlay && overlay != UITutorial::instance()) return;
    // Emptied before the call, so a second tap does nothing, and the local copy lives on even if
    // the callback removes her.
    if (const auto then = std::exchange(m_then, nullptr)) then();
}
