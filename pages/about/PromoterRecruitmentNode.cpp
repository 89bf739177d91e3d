#include "pages/about/PromoterRecruitmentNode.h"

COMPONENT(PromoterRecruitmentNode, Node)
