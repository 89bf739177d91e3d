#include "pages/about/PromoterRecruitmentNode.h"

COMPONENT(PromoterRecruitmentNode, Node)

void PromoterRecruitmentNode::IntoOutLine()
{
    HOTFIX();
    Open();
}
