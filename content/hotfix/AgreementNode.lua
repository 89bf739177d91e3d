-- An example of a replaced method (see docs/stage.md). Agreements open as they always did.
local AgreementNodeHotFix = class("AgreementNodeHotFix")
function AgreementNodeHotFix:Open()
    self.instance.object:SetActive(true)
end
