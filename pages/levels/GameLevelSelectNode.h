#pragma once
#include "framework/Node.h"
#include "stage/Label.h"
#include "widgets/ShapedImages.h"

// A button for each level of a game, none of them locked
class GameLevelSelectNode : public Node {
public:
    FIELDS(grounds, icon, nameText, typeText, itemTf, itemParent)
    METHODS(OpenNode)

    static Ref<GameLevelSelectNode> OpenNode(
        int gameId, const Sprite& picture, const std::string& gameName, const std::string& gameType);

private:
    std::vector<Ref<Picture>> grounds; // in the colour of what the game trains
    Ref<CircleImage> icon;
    Ref<Label> nameText, typeText;
    Ref<Object> itemTf, itemParent;
};
