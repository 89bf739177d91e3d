#pragma once
#include "stage/Fields.h"
#include "stage/Sprite.h"
#include <string>
#include <vector>

// Something quiet to listen to: a story, music, or sounds of nature
struct RestTrack {
    FIELDS(mapId, data, musicTime, biaoZhu, mapName, backgroundId)
    int mapId = 0;
    std::string data;             // its file on the server
    float musicTime = 0;          // in seconds
    std::string biaoZhu, mapName; // its kind and its name, as ids of texts
    int backgroundId = 1;

    static const std::vector<RestTrack>& All();
    static const RestTrack* Find(int mapId); // nullptr: there is none
    // This one, or another one that can be played now; nullptr: nothing can.
    static const RestTrack* Playable(int mapId);
    Sprite Background(const std::vector<Sprite>& all) const; // the first one, where there is no such
    std::string Address() const;
    bool IsStored() const; // on the device
    bool CanPlay() const;  // It is, or there is a network.
};
