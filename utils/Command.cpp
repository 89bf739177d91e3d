#include "utils/Command.h"
#include <cstdio>

static const Command* newest = nullptr;

Command::Command(std::string_view name, std::string_view help, Run run)
    : name(name)
    , help(help)
    , run(run)
    , next(newest)
{
    newest = this;
}

const Command* Command::Find(std::string_view name)
{
    const Command* command = newest;
    while (command && command->name != name)
        command = command->next;
    return command;
}

void Command::PrintAll()
{
    for (const Command* command = newest; command; command = command->next)
        std::printf("  %-10.*s %.*s\n", int(command->name.size()), command->name.data(), int(command->help.size()),
            command->help.data());
}
