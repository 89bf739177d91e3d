/*
 * Brings the device's tilt from the browser into Input. Tell compares what Input asks for with
 * what the page already hears, and starts or stops the browser's listener only when the two
 * differ. From then on the listener scales and turns each reading and hands it to PageTilts, which
 * passes it to Input.
 */
#include "stage/sdl/Tilt.h"
#include "stage/Input.h"
#include <emscripten/em_js.h>
#include <emscripten/emscripten.h>

// clang-format off
EM_JS(bool, CanBeTilted, (), { return !!(window.DeviceMotionEvent && isSecureContext && navigator.maxTouchPoints); });
// A device lying on its back gives z = -1 on either kind. At a screen angle of 90°, x takes the
// reading's y, and y its -x. The handlers stay on Module because removeEventListener needs the
// same function object that was added.
EM_JS(void, HearTilt, (bool isHeard), {
    const isApple = /iPhone|iPad|Macintosh/.test(navigator.userAgent); // It tells the pull, others what holds against it.
    Module.tilted = Module.tilted || (({ accelerationIncludingGravity: pull }) => {
        if (!pull || pull.x === null)
            return;
        const g = isApple ? 9.81 : -9.81, angle = (screen.orientation ? screen.orientation.angle : 0) * Math.PI / 180;
        const x = pull.x / g, y = pull.y / g, cos = Math.cos(angle), sin = Math.sin(angle);
        _PageTilts(x * cos + y * sin, y * cos - x * sin, pull.z / g);
    });
    isHeard ? addEventListener("devicemotion", Module.tilted) : removeEventListener("devicemotion", Module.tilted);
    if (!DeviceMotionEvent.requestPermission)
        return;
    // Apple's devices ask the family, and only during a tap. Who refuses has the keys.
    Module.askForTilt = Module.askForTilt || (() => {
        removeEventListener("touchend", Module.askForTilt, true);
        DeviceMotionEvent.requestPermission().catch(() => {});
    });
    isHeard ? addEventListener("touchend", Module.askForTilt, true) : removeEventListener("touchend", Module.askForTilt, true);
});
// clang-format on

extern "C" EMSCRIPTEN_KEEPALIVE void PageTilts(float x, float y, float z) { Input::Tilt({ x, y, z }); }

void TiltSensor::Tell()
{
    static const bool canBeTilted = CanBeTilted();
    static bool isHeard = false;
    // HearTilt reads DeviceMotionEvent unguarded and would throw where the browser has none.
    if (!canBeTilted)
        return;
    Input::ExpectTilt();
    if (isHeard != Input::IsTiltAsked())
        HearTilt(isHeard = !isHeard);
}
