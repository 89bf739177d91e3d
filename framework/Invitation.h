#pragma once
#include "stage/Component.h"
#include "stage/Event.h"
#include "stage/Sound.h"

// Tells a child that can't read what to do with this object: once when the screen has been still for a moment, and once
// more when no finger came for long. It waits while another voice is heard, or something lies over the object.
//
//     Start  use=Controls/HoneyLarge text=开始
//       + Invitation line=HomeBegin
class Invitation : public Component {
public:
    FIELDS(line, after)
    METHODS(Invite, InviteToTip, onSpoken)
    STATE(told, quietSince)

    static void Invite(Ref<Object> piece, std::string_view line); // from now on; "": no more
    static void InviteToTip(std::string_view line);               // to answer the message box that was just opened

    void Enabled() override;
    void Disabled() override;
    void Update() override;
    double Rests() const override;

    Event<Ref<Sound>> onSpoken;

private:
    double Due() const;
    bool IsInReach() const;

    std::string line; // a sound that all pages share
    float after = 1;  // so many seconds must have been quiet
    int told = 0;
    double quietSince = 0;
};
