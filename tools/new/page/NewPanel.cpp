/*
 * A bare component that does nothing when it is started.
 */
#include "pages/new/NewPanel.h"

COMPONENT(NewPanel, Component)

void NewPanel::Started() { }
