#include "pages/about/ReportWindow.h"
#include "framework/NodeManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "pages/home/Doors.h"

COMPONENT(ReportWindow, Node)

[[maybe_unused]] static const auto& opened = Doors::contentReport = [] { NodeManager::OpenFloatNode<ReportWindow>(); };

void ReportWindow::Init()
{
    HOTFIX();
    Node::Init();
    for (const Ref<Object>& button : { btnAttack, btnSex, btnFraud, btnNone })
        UIUtils::OnClick(button, [this] {
            TipManager::OpenTip(TipType::SimpleTip, "已提交，审核中");
            Close(true);
        });
}
