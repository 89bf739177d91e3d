#include "stage/sdl/Tilt.h"
#include "stage/Input.h"
#include <SDL.h>
#include <utility>

static int FindSensor()
{
    if (SDL_InitSubSystem(SDL_INIT_SENSOR) != 0)
        return -1;
    SDL_EventState(SDL_SENSORUPDATE, SDL_IGNORE); // It is asked; a hundred events a second would wake the app.
    for (int i = 0; i < SDL_NumSensors(); ++i)
        if (SDL_SensorGetDeviceType(i) == SDL_SENSOR_ACCEL)
            return i;
    SDL_QuitSubSystem(SDL_INIT_SENSOR);
    return -1;
}

static int QuarterTurns()
{
    switch (SDL_GetDisplayOrientation(0)) {
    case SDL_ORIENTATION_LANDSCAPE:
        return 1;
    case SDL_ORIENTATION_PORTRAIT_FLIPPED:
        return 2;
    case SDL_ORIENTATION_LANDSCAPE_FLIPPED:
        return 3;
    default:
        return 0;
    }
}

Vec3 TiltSensor::AlongScreen(Vec3 measured, int quarterTurns)
{
    for (int i = 0; i < quarterTurns; ++i)
        measured = { -measured.y, measured.x, measured.z };
    return measured * (-1 / SDL_STANDARD_GRAVITY);
}

void TiltSensor::Tell()
{
    static const int number = FindSensor();
    static SDL_Sensor* sensor = nullptr;
    if (number < 0)
        return;
    Input::ExpectTilt();
    if (!Input::IsTiltAsked()) {
        if (sensor)
            SDL_SensorClose(std::exchange(sensor, nullptr));
        return;
    }
    if (!sensor)
        sensor = SDL_SensorOpen(number);
    float measured[3];
    SDL_SensorUpdate();
    if (sensor && SDL_SensorGetData(sensor, measured, 3) == 0 && (measured[0] || measured[1] || measured[2]))
        Input::Tilt(AlongScreen({ measured[0], measured[1], measured[2] }, QuarterTurns()));
}
