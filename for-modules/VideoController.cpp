/*
 * Registers VideoController as a component that is based on Film.
 */
#include "for-modules/VideoController.h"

COMPONENT(VideoController, Film)
