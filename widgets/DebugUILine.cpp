/*
 * Declares DebugUILine as a component and gives it no behaviour here.
 */
#include "widgets/DebugUILine.h"

COMPONENT(DebugUILine, Component)
