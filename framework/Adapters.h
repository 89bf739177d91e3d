#pragma once
#include "framework/Node.h"
#include "framework/Page.h"
#include "stage/Scene.h"

// Screens whose class stands in a module (see stage/HotFix.h). Their template names it:
//
//     RiddleNode  fill=0   NodeAdapter type=RiddleNode btnClose=Back
//
//     local RiddleNode = class("RiddleNode")
//     function RiddleNode:Open() self.instance:Open() … end       -- first what every node does
//
// The class may have any of the methods below; a node's Close takes isActiveClose, and OnFocus whether it was won.
template <class Screen> class Adapter : public Screen {
public:
    void Init() override
    {
        if (!Instead(isInInit, "Init"))
            Screen::Init();
    }
    void Open() override
    {
        if (!Instead(isInOpen, "Open"))
            Screen::Open();
    }

    void Created() override
    {
        Scene::onFocus.Add(this, [this](bool isFocus) { Own().Call("OnFocus", isFocus); });
        Own().Call("Created");
    }
    void Enabled() override { Own().Call("Enabled"); }
    void Started() override { Own().Call("Started"); }
    void Step() override { Own().Call("Step"); }
    void Update() override { Own().Call("Update"); }
    void AfterUpdate() override { Own().Call("AfterUpdate"); }
    void Disabled() override { Own().Call("Disabled"); }
    void Ended() override { Own().Call("Ended"); }

protected:
    // False: the module has no such method, or it is just that one which wants the built-in one.
    template <class... A> bool Instead(bool& isInside, std::string_view method, const A&... arguments)
    {
        if (isInside)
            return false;
        const struct Inside {
            explicit Inside(bool& is)
                : is(is)
            {
                is = true;
            }
            ~Inside() { is = false; }
            bool& is;
        } inside(isInside);
        return Own().Call(method, arguments...);
    }

    std::string type; // the class in the module
    bool isInClose = false;

private:
    HotObject& Own()
    {
        if (!own)
            own.emplace(type, this);
        return *own;
    }
    std::optional<HotObject> own; // made when first asked: the template tells its class
    bool isInInit = false, isInOpen = false;
};

class PageAdapter : public Adapter<Page> {
public:
    FIELDS(type)
    void Close() override
    {
        if (!Instead(isInClose, "Close"))
            Page::Close();
    }
};

class NodeAdapter : public Adapter<Node> {
public:
    FIELDS(type)
    void Close(bool isActiveClose = true) override
    {
        if (!Instead(isInClose, "Close", isActiveClose))
            Node::Close(isActiveClose);
    }
};
