/*
 * Carries out what the player does on the farm: planting, ripening, harvesting, gathering and
 * watering. A tap leads to a question or a request to MFarm, and the reply comes back to the page
 * through a ForView callback. Harvest and gathering then go through bringIn, which lets work swing
 * the tool and only afterwards refreshes the page and shows the award. Watering uses work alone.
 * The guide is stopped as soon as the player does what it pointed at.
 */
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Social/Exploration/MExploration.h"
#include "Classes/Modules/Social/Farm/FarmWater.h"
#include "Classes/Modules/Social/Farm/Kitchen/VWFarmKitchenEntry.h"
#include "Classes/Modules/Social/Farm/Land/FarmField.h"
#include "Classes/Modules/Social/Farm/Land/VFarm.h"
#include "Classes/Modules/Social/Farm/Land/VWFarmCrop.h"
#include "Classes/Modules/Social/Farm/Land/VWFarmSeed.h"
#include "Classes/Modules/Social/Farm/Land/VWFarmUpgrade.h"
#include "Classes/Modules/Social/Farm/Store/VFarmStore.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/Overflow.h"
#include "Classes/Widgets/Awards/VWGain.h"
#include "Classes/Widgets/Prices/Spending.h"
#include "engine/core/Bounds.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

namespace {

constexpr double WorkSeconds = 2;

struct Tool {
    std::string_view name;
    const char* sound;
    // How often the sound is played within WorkSeconds.
    int strokes;
};
// The first three by their areas.
constexpr Tool Tools[] = {{"axe", "wood.mp3", 2},
                          {"hammer", "ore_o.mp3", 2},
                          {"nets", "sea.mp3", 1},
                          {"sickle", "reaper.mp3", 4},
                          {"sprinkler", "watering.mp3", 1}};

int priceOfRipening(int field) {
    return PlayerPoints::remainTimesOfFreeRipen() > 0 ? 0 : MFarm::costOfRipening(field);
}

}  // namespace

// A ripe field is harvested, an assarted and empty one gets a seed. A tap on any other does
// nothing but end the guide.
void VFarm::tapField(int field) {
    m_guide.stop();
    if (MFarm::isRipe(field)) {
        const std::string seed = MFarm::seedOfField(field);
        Element yield = MItem::outputOfSeed(seed);
        // The bonus counts too, so that harvestUnlessWasted judges by the whole yield; the sum is
        // kept within bounds.
        yield.count = boundedAmount(yield.count + MFarm::bonusOfSeed(seed).count);
        harvestUnlessWasted(yield, {this, [field](VFarm& page) { page.harvest(field); }});
    } else if (MFarm::isAssarted(field) && !MFarm::isTherePlant(field)) {
        MFarm::seeds().empty() ? toast("没有种子可以种植") : pickSeed(field);
    }
}

// Two dialogs in turn: the list of seeds, then the question about the one picked. A refusal leads
// back to the list, so the player can choose another seed for the same field.
void VFarm::pickSeed(int field) {
    const auto askToPlant = [field](VFarm& page, const std::string& seed) {
        const auto answered = [=](VFarm& farm, bool plants) {
            if (!plants) return farm.pickSeed(field);
            // The camp's lesson, which the sowing's has kept waiting, needs no second visit.
            MFarm::plant(field, seed, {&farm, [](VFarm& sown) { sown.teach(); }});
        };
        VWFarmPlant::createFromCCB(seed, ForView<bool>(&page, answered))->addTo(&page);
    };
    VWFarmSeed::createFromCCB({this, askToPlant})->addTo(this);
}

void VFarm::askToRipen(int field) {
    // Remembered so that the smaller of the two prices holds: if 30 was asked and it is 20 by the
    // time of the answer, 20 is paid.
    const int asked = priceOfRipening(field);
    VWFarmRipen::createFromCCB(field, [=](bool agreed) {
        // While the question stood the crop grew on, and a new day may have brought free ripenings.
        const int price = std::min(asked, priceOfRipening(field));
        // A crop that ripened by itself while the dialog was open must cost nothing.
        if (!agreed || MFarm::secondsToRipe(field) == 0) return;
        if (price == 0) return MFarm::ripen(field, 0);
        spendDiamonds({.price = price, .place = "農場", .reason = "加速成熟"},
                      [=](ForView<> paid) { MFarm::ripen(field, price, paid); });
    })->addTo(this);
}

void VFarm::harvest(int field) {
    MFarm::harvest(field, {this, [field](VFarm& page, const JsonValue& award) {
                               // The mark goes at once, and since bringIn holds back show(), it
                               // stays away while the sickle swings.
                               page.m_fields[field - 1]->hideRipe();
                               page.bringIn("sickle", page.m_fields[field - 1], award);
                           }});
}

void VFarm::gather(MFarm::Area area) {
    // The phase tells showGain to go on with the lesson at the award. It must be set before the
    // guide is stopped, since a running guide is the sign that the lesson led here.
    if (m_guide.isRunning()) Lessons::Farm.setPhase(Lessons::Ending);
    m_guide.stop();
    MFarm::gather(area, {this, [area](VFarm& page, const JsonValue& award) {
                             // The area serves as index into Tools, hence the order of its first
                             // three entries.
                             page.bringIn(std::string(Tools[area].name), page.areaNode(area), award);
                         }});
}

void VFarm::work(const std::string& tool, const std::vector<Node*>& places, std::function<void()> done) {
    // The name must be one of those in Tools, for the result is used without a check.
    const Tool& used = *std::ranges::find(Tools, tool, &Tool::name);
    const Ref<Node> swings = make<Node>();
    m_pNodeFront->addChild(swings, 1);
    for (const Node* place : places)
        playEffect(swings, {.folder = "download/animates/farm/",
                            .name = tool,
                            .place = m_pNodeFront->fromWorld(place->toWorld({})),
                            .loops = true});
    // The strokes share the time evenly: the sickle's 4 in 2 seconds sound every 0.5 seconds, the
    // axe's 2 every second.
    const auto stroke = act::sequence(
        {act::call([&used] { MSound::playSound(used.sound); }), act::wait(WorkSeconds / used.strokes)});
    swings->run(act::repeat(used.strokes, stroke));

    // Keeps other taps off the page during the work; a tap on the cover itself silences the sounds
    // and ends the work early, on the next frame.
    const Weak<Node> cover = blockTouches(*this, [this] {
        MSound::stopAllSounds(false);
        nextFrame("work", m_endWork);
    });
    // Both the tap and the timer lead here. The first to come removes swings and cover, and the
    // check keeps a second call from running done again.
    m_endWork = [=, swinging = Weak<Node>(swings.get())] {
        if (!swinging || !cover) return;
        swinging->removeFromParent();
        cover->removeFromParent();
        if (done) done();
    };
    once(WorkSeconds, "work", m_endWork);
}

void VFarm::bringIn(const std::string& tool, Node* place, const JsonValue& award) {
    m_isBringingIn = true;
    work(tool, {place}, [=, this] {
        // Must be cleared before revalidate, which would otherwise skip the fields and leave the
        // cut crop standing.
        m_isBringingIn = false;
        revalidate();
        countBalances();
        showGain(award);
    });
}

void VFarm::showGain(const JsonValue& award) {
    // An award without elements opens no dialog, and the lesson's phase stays as it is.
    if (Element::elementsOfData(award).empty()) return;
    const Ref<VWGain> gain = VWGain::createFromCCB(VWGain::Award);
    gain->addTo(this, award);
    m_gain = gain.get();
    if (!Lessons::Farm.isInPhase(Lessons::Ending)) return;
    // Cleared before the last step is shown, so a later award does not repeat it.
    Lessons::Farm.setPhase("");
    Lessons::Farm.show("gathered", gain->continueButton(), m_guide);
}

void VFarm::onChildExit(View* child, const JsonValue&) {
    // The lesson's last step points at the award's button, which goes when that dialog closes.
    if (child == m_gain.get()) m_guide.stop();
}

void VFarm::onMenuWatering() {
    if (FarmWater::water() < 1) return toast("水壶已经空了~");
    if (!MFarm::isGrowing()) return toast("当前没有需要浇水的作物");
    MFarm::watering({this, [](VFarm& page, const JsonValue& seconds) {
                         std::vector<Node*> watered;
                         for (int field = 1; field <= MFarm::Fields; ++field) {
                             // The reply is keyed by the field's number as text, and fields it
                             // lacks were not watered: with only "1" and "3" in it, the second is
                             // passed over.
                             if (!seconds.has(std::to_string(field))) continue;
                             page.m_fields[field - 1]->showWatered(seconds[std::to_string(field)].asInt());
                             watered.push_back(page.m_fields[field - 1]);
                         }
                         // Nothing is brought in, so there is nothing to do afterwards; work
                         // accepts an empty done.
                         page.work("sprinkler", watered, nullptr);
                     }});
}

void VFarm::onMenuUpgrade() { addDialog<VWFarmUpgrade>(*this); }

void VFarm::onMenuKitchen() { VWFarmKitchenEntry::createFromCCB()->addTo(this, {}, {.zOrder = 101}); }

void VFarm::onMenuStore() {
    // The page opens only in the callback, after getStore has answered.
    MFarm::getStore({this, [](VFarm&) { runPage<VFarmStore>(); }});
}

void VFarm::onMenuTansuo() {
    m_guide.stop();
    MExploration::instance()->goOn(false);
}

void VFarm::onMenuBack() { goHome(); }
