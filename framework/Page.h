#pragma once
#include "framework/BundleManager.h"
#include "stage/HotFix.h"
#include "stage/Object.h"

// A full-screen screen; exactly one is current (see PageManager). Nodes are opened over it and end with it.
class Page : public Component {
public:
    FIELDS(main, moveDownObjects, resourceDirectory)
    METHODS(Init, Open, Close, RefreshAdaptUI, IntoOnline, IntoOutLine, ExitOnline, ExitOutLine, InitData, GetSpriteAB,
        GetSpriteByDefaultAB, GetJsonData, OpenTemplate)
    STATE(spriteAB)

    virtual void RefreshAdaptUI(); // moves `moveDownObjects` below a notch
    virtual void Init();           // once, when it was made and the page before it is gone
    virtual void Open();
    virtual void Close();
    virtual void IntoOnline();
    virtual void IntoOutLine();
    virtual void ExitOnline();
    virtual void ExitOutLine();

    void InitData(SpriteBundle ab, std::string resourceDirectory);
    const SpriteBundle& GetSpriteAB() const { return spriteAB; }
    Sprite GetSpriteByDefaultAB(std::string_view spriteName) const;
    std::optional<Json> GetJsonData(std::string_view jsonName) const; // a table of its own folder
    Ref<Object> OpenTemplate(std::string_view name);                  // from its own folder
    const std::string& Folder() const { return resourceDirectory; }

    // Opens a node from the page's own folder, else from the common one.
    template <class T>
    Ref<T> OpenNode(bool isAutoPlayEnter = true, bool isCloseLastNode = true, bool isAddToRecord = true);
    template <class T> Ref<T> OpenFloatNode();

protected:
    Ref<Object> main;
    std::vector<Ref<Object>> moveDownObjects;
    std::string resourceDirectory; // "UIResources/Page/" + its path
    SpriteBundle spriteAB;         // its own pictures, gone with the page

private:
    void OnNetwork(bool isOffline);
};
