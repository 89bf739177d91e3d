#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Object.h"
#include "utils/Files.h"

// Tells how much room the downloaded pictures, recordings and installers take, and empties it. A panel of the parents'
// settings; it is shown by showing its object.
class ClearCachePanl : public Component {
public:
    FIELDS(descriibe, closeBtn, confirmBtn)
    METHODS(SetDescribe, ConfirmBtnClick, Size, GetDirectoryLength, SizeLabel)

    void Started() override;
    void Enabled() override { SetDescribe(); }
    void SetDescribe();
    void ConfirmBtnClick();

    static int64_t Size(); // in bytes
    static int64_t GetDirectoryLength(const Path& path);
    static std::string SizeLabel(int64_t size); // "10kb", "2M"

private:
    Routine Clear();

    Ref<Label> descriibe;
    Ref<Object> closeBtn, confirmBtn;
};
