#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/Widgets/Heroes/HeroFacts.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"

// Who a hero is, on a plate of 440 × 150 points around its position: name, level, nature, career, stars and
// awakening.
class VWHeroTitle : public Node {
public:
    static Ref<VWHeroTitle> createFromCCB() { return loadView<VWHeroTitle>("hero_title.ccbi"); }

    void setHero(const HeroFacts& hero);
    void setLevel(const std::string& text) { at(m_pLabelLevel).text(text); }
    AwakeMarks* awakeMarks() const { return m_pAwakeMarks; }

    static const ViewBindings<VWHeroTitle> bindings;

private:
    Ref<Label> m_pLabelName, m_pLabelLevel, m_pLabelNature, m_pLabelCareer;
    Ref<Sprite> m_pSpriteNature, m_pSpriteCareer;
    Ref<HeroStars> m_pStars;
    Ref<AwakeMarks> m_pAwakeMarks;
};

// A hero's five values, each with what its equipment and spirit add, and its cost: two columns on a plate of
// 440 × 150 points around its position.
class VWHeroValues : public Node {
public:
    static Ref<VWHeroValues> createFromCCB() { return loadView<VWHeroValues>("hero_values.ccbi"); }

    void setHero(const HeroFacts& hero);

    static const ViewBindings<VWHeroValues> bindings;

private:
    Ref<Node> m_pNodeValues;  // A row for each, tagged by MHero::Prop: 0 the value, 1 the bonus.
    Ref<Label> m_cost;
};
