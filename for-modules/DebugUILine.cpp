/*
 * Registers a component that adds no data or behaviour of its own.
 */
#include "for-modules/DebugUILine.h"

COMPONENT(DebugUILine, Component)
