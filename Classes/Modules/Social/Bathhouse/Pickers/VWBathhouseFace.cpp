/*
 * Builds a dialog with a table of faces, read from a JSON file, and passes the tapped one on
 * before it closes.
 */
#include "Classes/Modules/Social/Bathhouse/Pickers/VWBathhouseFace.h"

#include "Classes/ModuleBase/Tables/Table.h"

const ViewBindings<VWBathhouseFace> VWBathhouseFace::bindings = {
    {"m_pNodeTable", &VWBathhouseFace::m_pNodeTable},
    {"onMenuClose", &VWBathhouseFace::exit},
};

Ref<VWBathhouseFace> VWBathhouseFace::createFromCCB(ForView<std::string> picked) {
    const Ref<VWBathhouseFace> dialog = loadView<VWBathhouseFace>("bathhouse_face.ccbi");
    JsonValue faces;
    Table::loadNativeJsonFile("faces.json", faces);
    // `self` is a plain pointer, because the table belongs to the dialog: a counted reference in
    // its callback would keep the dialog alive through itself. The faces are captured by value, as
    // they must outlast this method.
    const auto fill = [=, self = dialog.get()](At cell, int index) {
        const std::string face = faces[index].asText();
        cell.child(0, 0).text(face);
        cell.child(0).pressed([=] {
            // A second tap while the dialog is closing picks nothing.
            if (!self->isLeaving()) picked(face);
            self->exit();
        });
    };
    UITable::create({.size = dialog->m_pNodeTable->size(),
                     .cell = {190, 72},
                     .columns = 4,
                     .count = [faces] { return faces.size(); },
                     .file = "bathhouse_face_cell",
                     .fill = fill,
                     .bar = "ui/common/tdt.png"})
        ->addTo(dialog->m_pNodeTable);
    return dialog;
}
