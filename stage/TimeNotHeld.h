#pragma once

// As Clock::now, but it stands still while Scene::Hold holds something: what a child takes for an answer.
double TimeNotHeld();
