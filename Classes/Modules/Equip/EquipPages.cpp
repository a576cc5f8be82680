// The ways between the pages of equipment.

#include "Classes/Modules/Equip/MEquip.h"
#include "Classes/ViewBase/NotYet.h"

bool MEquip::isEquipOpened() { return true; }
void MEquip::showEquipBag(const JsonValue&) { notYet("装备"); }
void MEquip::quickEquipDetail(Key, const JsonValue&) { notYet("装备"); }
void MEquip::enterStren(const JsonValue&) { notYet("装备"); }
void MEquip::showSelectEquip(const JsonValue&) { notYet("装备"); }
void MEquip::quickEquipStren(const JsonValue&) { notYet("装备"); }
void MEquip::pushEquipStrenView(Key) { notYet("装备"); }
void MEquip::enterMosaic(const JsonValue&) { notYet("装备"); }
void MEquip::showSelMosaicEquip(const JsonValue&) { notYet("装备"); }
void MEquip::quickEquipMosaic(const JsonValue&) { notYet("装备"); }
void MEquip::pushSelectMosaicEquip(Key) { notYet("装备"); }
void MEquip::showEquipMergeList(const JsonValue&, bool, bool) { notYet("装备"); }
void MEquip::showGemMergeList() { notYet("装备"); }
void MEquip::equip_tutorial(int, Node*) {}
void MEquip::duanzao_tutorial(int, Node*) {}
