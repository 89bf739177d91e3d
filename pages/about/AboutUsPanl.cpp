#include "pages/about/AboutUsPanl.h"
#include "framework/BundleManager.h"
#include "framework/EternalAppObject.h"
#include "framework/NodeManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "pages/agreement/AgreementNode.h"
#include <sstream>

COMPONENT(AboutUsPanl, Node)

// Of all that others have made and the app contains. The files are broken into lines for an editor; here the page does
// it.
static std::string Licences()
{
    std::string all;
    for (const char* file :
        { "everyday-pictures", "fonts", "readings", "music", "voices", "libraries", "apache-2.0", "lgpl-2.1" }) {
        std::istringstream lines(BundleManager::Read("Licences/" + std::string(file)).value_or(""));
        bool isFirst = true;
        for (std::string line; std::getline(lines, line); isFirst = false) {
            const size_t start = line.find_first_not_of(" \t");
            if (isFirst)
                all += "\n\n<b>" + line + "</b>";
            else if (start == line.npos)
                all += all.ends_with("\n\n") ? "" : "\n\n";
            else
                all += (all.ends_with('\n') ? "" : line.find("Copyright") < 40 ? "\n" : " ") + line.substr(start);
        }
    }
    return all.substr(2);
}

void AboutUsPanl::Init()
{
    HOTFIX();
    Node::Init();
    UIUtils::OnClick(privacyBtn, [this] { ShowAgreement("30012000160", "30013000240"); });
    UIUtils::OnClick(serverBtn, [this] { ShowAgreement("30012000180", "30013000250"); });
    UIUtils::OnClick(childPrivacyBtn, [this] { ShowAgreement("CHILD_POLIYY_30012000160", "30013000250"); });
    UIUtils::OnClick(termsBtn, [this] { ShowAgreement("30013000260", "30013000250"); });
    UIUtils::OnClick(licencesBtn, [this] { ShowAgreement("OPEN_SOURCE_LICENCES", Licences()); });
    UIUtils::OnClick(iconBtn, [this] { IconClick(); });
    AgreementNode::onAboutUsClosed.Add(this, [this] { After(0, [this] { isRespondDeviceKeyboard = true; }); });
}

void AboutUsPanl::IntoOutLine()
{
    HOTFIX();
    Open();
}

void AboutUsPanl::ShowAgreement(std::string_view title, std::string_view content)
{
    HOTFIX(title, content);
    AgreementNode::ShowAgreement(title, content, true);
    isRespondDeviceKeyboard = !NodeManager::GetNode<AgreementNode>(); // The back key closes the agreement first.
}

// For those who look for a fault on somebody's phone
void AboutUsPanl::IconClick()
{
    HOTFIX();
    constexpr int wanted = 20;
    if (++count < wanted)
        return;
    EternalAppObject::Instance->isDebugLog = true;
    TipManager::OpenTip(TipType::SimpleTip, "30013000650");
}
