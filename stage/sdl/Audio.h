#pragma once
#include <string>
#include <string_view>
#include <vector>

// The machine's loudspeaker and microphones. Without a call to Open() all sounds play unheard, in the scene's time.
struct AudioDevice {
    static bool Open();
    static void Close();
    // Nobody is there: all sounds stand still where they are, and nothing is recorded. Only music that still plays goes
    // on, since parents have set a time for it.
    static void Hold(bool isHeld);

    static std::vector<std::string> Microphones();
    static bool Listen(std::string_view microphone, int rate);
    static void StopListening();
};
