#pragma once

#include "Classes/ViewBase/Pieces/ChoiceGrid.h"

// A list of recipes, one to a row; a tap opens the forge.
class RecipeGrid : public ChoiceGrid {
protected:
    void showRecipes(Form form, float left);
    virtual std::vector<std::string> listRecipes() = 0;

private:
    int list() override;
    void fill(At cell, int index) override;
    void tapped(int index) override;

    std::vector<std::string> m_recipes;
};

// All recipes, with a tab for each type of equipment and one for gems. Tab and filters are EquipPages',
// and last.
class VEquipMergeList : public RecipeGrid {
public:
    static Ref<VEquipMergeList> createFromCCB() { return loadView<VEquipMergeList>("equipment_2"); }

    void onEnter() override;

    static const ViewBindings<VEquipMergeList> bindings;

private:
    std::vector<std::string> listRecipes() override;
    bool mayOpen(int tab) const;
    void onMenuSel(int tab);
    void guideToFirstRecipe();
    void onMenuBack() override;
    void onMenuDes();

    Ref<Node> m_pMenuBase;
};

// The recipes of gems alone.
class VGemMergeList : public RecipeGrid {
public:
    static Ref<VGemMergeList> createFromCCB() { return loadView<VGemMergeList>("gemMergeList"); }

    void onEnter() override;

    static const ViewBindings<VGemMergeList> bindings;

private:
    std::vector<std::string> listRecipes() override;
    void onMenuBack() override;
};
