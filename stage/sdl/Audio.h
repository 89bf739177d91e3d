#pragma once
#include <string>
#include <string_view>
#include <vector>

// The machine's loudspeaker and microphones. Without a call to Open() all sounds play unheard, in the scene's time.
struct AudioDevice {
    static bool Open();
    static void Close();

    static std::vector<std::string> Microphones();
    static bool Listen(std::string_view microphone, int rate);
    static void StopListening();
};
