#include "utils/Command.h"
#include <cstdio>

int main(int count, char** words)
{
    const std::span<char*> arguments(words + 1, count - 1);
    if (!arguments.empty() && arguments[0][0] != '-') {
        if (const Command* command = Command::Find(arguments[0]))
            return command->run(arguments.subspan(1));
        std::printf("./run [--channel NAME]   opens the app\n./run NAME …, where NAME is one of\n");
        Command::PrintAll();
        return arguments[0] == std::string_view("help") ? 0 : 2;
    }
    return Command::Find("gallery")->run(arguments);
}
