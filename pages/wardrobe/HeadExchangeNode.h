#pragma once
#include "pages/wardrobe/DressUpNode.h"

// The dress-up room with nothing but pictures of the child: its template has no other lists, and it is quiet.
class HeadExchangeNode : public DressUpNode {
public:
    void BindListen() override;
    void Close(bool isActiveClose = true) override;

protected:
    void PlayOwn(std::string_view) override { }
};
