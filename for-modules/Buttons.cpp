/*
 * Lets a module tap a button of a screen by name. Each row of the table binds a module's word to
 * one instance of Tap, which finds the named field in the screen's class information, follows the
 * reference in it to an object and sets off what a finger would. A field that is missing or holds
 * nothing ends in an exception, not in silence.
 */
#include "stage/HotFix.h"
#include "stage/Toggle.h"
#include "widgets/UiEventListener.h"

// What the buttons of a screen do, for modules:  panl:ServiceCenterBtnClick()  is a tap on its serviceCenterBtn.

template <size_t length> struct Name {
    // length counts the closing zero, so text stays a proper C string: "downLoadBtn" gives a Name
    // of length 12.
    constexpr Name(const char (&name)[length]) { std::copy_n(name, length, text); }
    char text[length];
};

template <Name button> static void Tap(Ref<Component> screen)
{
    const Field* field = screen->Info().FindField(button.text);
    // The cast is unchecked: button must name a field that holds a reference, whatever the class
    // it refers to.
    Thing* thing = field ? static_cast<const RefBase*>(field->In(screen.Get()))->Raw() : nullptr;
    const auto* component = dynamic_cast<Component*>(thing);
    // The reference may lead to a component or to the object itself; a null thing fails both casts
    // and leaves object null.
    Object* object = component ? component->object : dynamic_cast<Object*>(thing);
    const Ref<UiEventListener> listener = object ? object->Find<UiEventListener>() : nullptr;
    const Ref<Toggle> toggle = object ? object->Find<Toggle>() : nullptr;
    const Ref<Button> pressed = object ? object->Find<Button>() : nullptr;
    // The order decides when several are there: a toggle is flipped, and listener and button are
    // not called from here. An empty onClick counts as absent, so the next kind gets its turn.
    if (toggle)
        toggle->Set(!toggle->IsSet());
    else if (listener && !listener->onClick.IsEmpty())
        listener->onClick(object);
    else if (pressed && !pressed->onClick.IsEmpty())
        pressed->onClick();
    else
        throw std::logic_error(std::string(button.text) + " leads nowhere here");
}

static const HotModule::Word buttons[] = {
    { "MyPanl.ChangeDataBtnClick", Tap<"changeDataBtn"> },
    { "MyPanl.RecommendFriendsBtnClick", Tap<"recommendFriendsBtn"> },
    { "MyPanl.TaskPreferencesBtnClick", Tap<"taskPreferencesBtn"> },
    { "MyPanl.ServiceCenterBtnClick", Tap<"serviceCenterBtn"> },
    { "MyPanl.DownLoadBtnClick", Tap<"downLoadBtn"> },
    { "MyPanl.AppraisalBtnClick", Tap<"appraisalBtn"> },
    { "MyPanl.Followus", Tap<"trainRemaindBtn"> },
    { "MyPanl.LimitTimeBtnClick", Tap<"limitTimeBtn"> },
    { "MyPanl.EstimateBtnClick", Tap<"estimateBtn"> },
    { "ParentsControlNode.MusicBtnClick", Tap<"musicTog"> },
    { "ParentsControlNode.SoundBtnClick", Tap<"soundTog"> },
    { "ParentsControlNode.BindWQBtnClick", Tap<"bindWQ"> },
    { "ParentsControlNode.DownLoadBtnClick", Tap<"downLoadBtn"> },
    { "ParentsControlNode.LogOut", Tap<"btnLogOut"> },
    { "TrainPanl.ShowHeadBtnClick", Tap<"showHeadBtn"> },
    { "TrainPanl.HeadImgBtnClick", Tap<"headImage"> },
    { "TrainPanl.ShowReport", Tap<"reportBtn"> },
    { "LogOutNode.OnLogOut", Tap<"btnLogOut"> },
    { "LoginByPassPanl.ForgetPasswordBtnClick", Tap<"forgetPasswordBtn"> },
    { "FeedBackNode.HelperCenterClick", Tap<"HelperCenterBtn"> },
    { "PartnerRecruitmentNode.OnButtonClick", Tap<"button"> },
    { "TestDetailNode.OnSeePreviousReportButtonClick", Tap<"seePreviousReportButton"> },
    { "TestDetailNode.OnExpandButtonClick", Tap<"expandButton"> },
    { "TestDetailNode.OnBottomButtonClick", Tap<"bottomButton"> },
    { "TestReportNode.OnBottomButtonClick", Tap<"bottomButton"> },
    { "TestReportNode.OnShareButtonClick", Tap<"shareButton"> },
    { "EvaChoosePanel.BaseBtnClick", Tap<"baseBtn"> },
    { "EvaChoosePanel.AdvanceBtnClick", Tap<"advanceBtn"> },
    { "DeepEvaluationNode.ShowSharePanl", Tap<"shareBtn"> },
};
