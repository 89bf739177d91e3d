#pragma once

// Where the star hides. The rules, without a picture or a sound.
class Game99Controller {
public:
    void NewBoard(int tiles);
    bool IsRight(int tile) const { return tile == star; }
    int Star() const { return star; }

private:
    int star = -1;
};
