#pragma once

// Methods that are replaced, and screens that are added, without a new installer. They come as a bundle like any other
// and hold for the rest of the run.
struct InterpreterUtils {
    static void LoadHotFixWithInit(); // Without a module that the publisher has signed, all stays as it was built.
};
