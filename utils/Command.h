#pragma once
#include <memory>
#include <span>
#include <string_view>

// What `./run NAME …` does besides opening the app. A folder that offers something adds it in its own .cpp:
//     static const Command server { "server", "[--port N]  the server alone", RunServer };
struct Command {
    using Run = int (*)(std::span<char*> arguments);

    Command(std::string_view name, std::string_view help, Run run);

    static const Command* Find(std::string_view name);
    static void PrintAll();

    std::string_view name, help;
    Run run;

private:
    const Command* next;
};

// Begins what runs beside the open app for those who work on it, and ends with what it gives. The app that ships has
// none.
inline std::shared_ptr<void> (*besideApp)() = nullptr;
