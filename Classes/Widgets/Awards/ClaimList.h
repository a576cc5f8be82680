#pragma once

#include <vector>

#include "Classes/Widgets/Awards/ClaimRow.h"

// Awards to be claimed, one below the other, as large as their holder:
//     m_list = ClaimList::on(*m_pNodeTable);
//     m_list->show(claims);  // And again whenever they have changed; it stays where it was scrolled to.
class ClaimList : public Node {
public:
    static ClaimList* on(Node& holder);

    void show(std::vector<Claim> claims);

private:
    std::vector<Claim> m_claims;
    Ref<UITable> m_table;
};
