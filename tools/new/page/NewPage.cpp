/*
 * A bare page whose Init hands over to Page::Init.
 */
#include "pages/new/NewPage.h"

COMPONENT(NewPage, Page)

void NewPage::Init()
{
    HOTFIX();
    Page::Init();
}
