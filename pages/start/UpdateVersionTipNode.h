#pragma once
#include "framework/Node.h"
#include "stage/Label.h"

namespace protocol {
class RequestAppInfo_S2C;
}

// Offers a new version of the app with its notes, once for each version. Who declines goes on with the start.
class UpdateVersionTipNode : public Node {
public:
    FIELDS(updateTitleTxt, updateContentTxt, btnUpdate)
    METHODS(OpenNode, InitData)
    STATE(version, size)

    static void OpenNode(const protocol::RequestAppInfo_S2C& info, bool isOpen); // isOpen: the parents asked for it
    void Init() override;
    void Close(bool isActiveClose = true) override;
    void IntoOutLine() override;

private:
    void InitData(const protocol::RequestAppInfo_S2C& info);
    static constexpr std::string_view lastUpdateTipKey = "lastUpdateTipKey";

    Ref<Label> updateTitleTxt, updateContentTxt;
    Ref<Object> btnUpdate;
    std::string version, size; // of the new one
};
