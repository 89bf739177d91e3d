#pragma once
#include "stage/Clip.h"

// Records what is said. Only one recording at a time; it keeps its samples until the next one starts.
struct Microphone {
    static std::vector<std::string> Devices();

    // Into a buffer of that many seconds, which is written in circles. False: the device cannot be opened.
    static bool Start(std::string_view device, int seconds = 60, int rate = 16000);
    static void Stop();
    static bool IsRecording();
    static Clip Recording(); // the whole buffer; what was not reached is exactly 0

    // For scripts: there is a microphone that hears this, from the moment when a recording starts.
    static void Feed(Clip clip);

    static void Pass(double seconds);                  // called by the scene's frame
    static void Hear(const float* samples, int count); // from a device, on its thread
};
