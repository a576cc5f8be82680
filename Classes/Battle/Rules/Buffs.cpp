/*
 * Gives units their effects, lets them work and takes them away. addSkillBuf() sorts a record into
 * one of three lists: passives, gift attributes or timed buffers. The battle then calls
 * handleTurnBuffers() at a living unit's turn, resetBuffer() between rounds and clearBuffer() at
 * the end of the wave. The last two touch only the timed list, and removals are told as events.
 */
#include "Classes/Battle/Rules/Buffs.h"

#include "Classes/Battle/Rules/Health.h"
#include "Classes/Battle/Rules/Numbers.h"

namespace rules {
namespace {

// False when the unit has a stronger one. Of two equal ones the longer stays.
bool addBuffer2(Combat& combat, Unit& unit, Buffer buffer) {
    if (const Buffer* old = unit.getBufOfList(buffer.name)) {
        // Strength is the size of the value without its sign: -30 replaces 20. For 20 against -20
        // neither is stronger, and the old one stays.
        if (std::llabs(old->value) < std::llabs(buffer.value)) {
            combat.log("新 ", buffer.name, " 的 数值", buffer.value, "大于 旧", buffer.name, " 的 数值 ",
                       old->value, "被替换");
        } else if (old->value != buffer.value) {
            combat.log("新 buffer ", buffer.name, " 被无视 !");
            return false;
        } else if (buffer.round > old->round) {
            combat.log("新 ", buffer.name, " 的 回合 ", buffer.round, " 大于 旧 ", buffer.name, " 的 回合 ",
                       old->round, "被替换");
        } else {
            // The old one is as good, so nothing changes, but true still lets the caller show the
            // effect.
            return true;
        }
        // Turns the pointer into a position, so old must point into unit.buffers. It is invalid
        // after this line.
        unit.buffers.erase(unit.buffers.begin() + (old - unit.buffers.data()));
    }
    // A buffer of 2 rounds is stored with 1, drops to 0 when the next round begins and goes when
    // the one after that does.
    --buffer.round;  // The running round is its first.
    unit.buffers.push_back(std::move(buffer));
    return true;
}

void addGiftAttr(Combat& combat, Unit& unit, const Buffer& gift) {
    unit.giftAttrs.push_back(gift);
    if (gift.name != "hp_max") return;
    // The maximum is raised first, since filling up copies it. Before a unit's first fight, 1000
    // of 1000 with a gift of 200 becomes 1200 of 1200; later, 500 of 1000 becomes 500 of 1200.
    combat.teams.setHpMax(unit, narrowed(std::int64_t{unit.hpMax} + gift.value));
    const bool isFilled = unit.fightTimes < 1 && !unit.isDead;
    if (isFilled) unit.hp = unit.hpMax;
    combat.log(unit, " 增加HP MAX ", gift.value, "增加到 ", unit.hpMax);
    combat.log(isFilled ? "当前血量增加到最大血量 " : "当前血量保持不变 ", unit.hp);
    combat.tell(Event::Kind::Changed, unit);
}

// From the last to the first.
void removeBuffers(Combat& combat, Unit& unit, const auto& goes) {
    // Going backwards, an erased entry shifts only those already looked at.
    for (auto place = std::ssize(unit.buffers); place-- > 0;) {
        const auto found = unit.buffers.begin() + place;
        if (!goes(*found)) continue;
        // Moved out before the erase, as the event still needs it.
        const Buffer buffer = std::move(*found);
        unit.buffers.erase(found);
        combat.tell(Event::Kind::BuffRemoved, unit).buff = buffer;
        // Asked after the erase, when the zombie buffer no longer counts: a unit that can't act
        // without it falls.
        if (buffer.name == "zombie" && !unit.isCanAction()) combat.tell(Event::Kind::ZombieFell, unit);
    }
}

void tickBuffer(Combat& combat, Unit& unit, const Buffer& buffer) {
    if (buffer.name == "buf_add_hp") {
        const int gained = addBufHpValue(combat, unit, buffer.value);
        combat.tell(Event::Kind::Regenerated, unit).amount = gained;
    } else if (buffer.name == "de_poison" && unit.isAttrExist("god")) {
        combat.tell(Event::Kind::Blocked, unit).text = "无敌";
    } else if (buffer.name == "de_poison") {
        const int lost = reducePoisionHp(combat, unit, buffer.value);
        combat.tell(Event::Kind::Poisoned, unit).amount = lost;
    }
}

}  // namespace

void addSkillBuf(Combat& combat, Unit& unit, std::string_view name, const JsonValue& record,
                 UnitIndex giver) {
    // Passives pile up: they replace nothing, and no event is told.
    if (!record["condition_type"].isNull()) {
        const PassvieBuffer& passive = unit.passives.emplace_back(PassvieBuffer::createBuf(name, record));
        combat.log(unit, " 增加被动BUFF", name, "type = ", passive.passiveType,
                   " value=", passive.passiveValue);
        return;
    }
    Buffer buffer = Buffer::createBuffer(name, record);
    buffer.giver = giver;
    if (unit.isFriend) combat.log("好友不增加BUFF,只显示效果");
    // A record without a round is a gift attribute. The friend stores neither kind, but a timed
    // one is still told so that it shows.
    if (record["round"].isNull()) {
        if (!unit.isFriend) addGiftAttr(combat, unit, buffer);
    } else if (unit.isFriend || addBuffer2(combat, unit, buffer)) {
        // This may be the older, equal buffer. The friend has none in its list, so the new one is
        // told.
        const Buffer* kept = unit.getBufOfList(name);
        combat.tell(Event::Kind::BuffAdded, unit).buff = kept ? *kept : buffer;
    }
}

void setAttr2(Combat& combat, Unit& unit, std::string_view name, int value) {
    if (name == "attack") unit.stats[Attack] = value;
    if (name == "defense") unit.stats[Defense] = value;
    if (name == "lucky") unit.stats[Lucky] = value;
    if (name == "evasion") unit.stats[Evasion] = value;
    if (name != "hp_max") return;
    // Has to precede setHpMax(), because isHpFull() must judge by the old maximum: with a value of
    // 1000, 800 of 800 becomes 1000 of 1000, while a wounded unit in a later fight keeps its
    // health.
    if (!unit.isDead && (unit.fightTimes == 0 || unit.isHpFull())) unit.hp = value;
    combat.teams.setHpMax(unit, value);
    combat.log(unit, " 当前HP ", unit.hp, " 总HP ", unit.hpMax);
    combat.tell(Event::Kind::Changed, unit);
}

bool resists(Combat& combat, const Unit& unit, std::string_view immunity) {
    for (const auto* list : {&unit.giftAttrs, &unit.buffers})
        for (const Buffer& buffer : *list)
            if (buffer.name == immunity) combat.log("当前", immunity, " 概率", buffer.value);
    const std::int64_t chance = unit.getAllBufValue(immunity);
    // Without a chance no number is rolled, so the sequence of random numbers stays as it was.
    if (chance <= 0) return false;
    combat.log("当前", immunity, " 总概率 ", chance);
    return combat.random.roll(chance).isHit;
}

// Helpful effects come first, so healing lands before poison does. The lists are walked directly,
// so a tick must not add or remove buffers.
void handleTurnBuffers(Combat& combat, Unit& unit) {
    // Harmful gift attributes never tick.
    for (const Buffer& buffer : unit.buffers)
        if (buffer.isHelpful) tickBuffer(combat, unit, buffer);
    for (const Buffer& gift : unit.giftAttrs)
        if (gift.isHelpful) tickBuffer(combat, unit, gift);
    for (const Buffer& buffer : unit.buffers)
        if (!buffer.isHelpful) tickBuffer(combat, unit, buffer);
}

void resetBuffer(Combat& combat, Unit& unit) {
    // Removal comes before the countdown: a buffer at 1 drops to 0 and still lasts through the
    // coming round. The other way round it would lose that round.
    removeBuffers(combat, unit, [](const Buffer& buffer) { return buffer.round < 1; });
    for (Buffer& buffer : unit.buffers) --buffer.round;
}

void cleanDeBuf(Combat& combat, Unit& unit) {
    // Harmful gift attributes stay, since only the timed list is searched.
    removeBuffers(combat, unit, [&](const Buffer& buffer) {
        if (!buffer.isHelpful) combat.log(unit, " 清除DEBUFF ", buffer.name);
        return !buffer.isHelpful;
    });
    combat.showTip(unit, "清除不良状态");
}

void clearBuffer(Combat& combat, Unit& unit) {
    removeBuffers(combat, unit, [](const Buffer&) { return true; });
}

}  // namespace rules
