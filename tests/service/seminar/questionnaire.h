#pragma once

namespace aulivo::service {

/// One with all kinds of questions.
constexpr auto questionnaire =
    uR"(<QUESTIONNAIRE>
    <H1 TITLE="How was the seminar?"/>
    <H2 TITLE="Three minutes of yours help us to make the next one better.\nThank you!"/>
    <QUESTION MODE="RADIOBUTTON" REQUIRED="TRUE" TITLE="How much of it was new to you?" ID="1">
        <CHOICE TITLE="All of it" VALUE="1"/><CHOICE TITLE="Some of it" VALUE="2" DEFAULT="TRUE"/>
        <CHOICE TITLE="Nothing, but I enjoyed hearing it told so well by somebody who does it every day" VALUE="3"/>
    </QUESTION>
    <QUESTION MODE="CHECKBOX" TITLE="What would you like to hear more about?" ID="2">
        <CHOICE TITLE="Planning" VALUE="1"/><CHOICE TITLE="Cameras" VALUE="2"/><CHOICE TITLE="Sound" VALUE="3"/>
        <CHOICE TITLE="Questions of the audience" VALUE="4"/>
    </QUESTION>
    <QUESTION MODE="SINGLELINETEXT" REQUIRED="TRUE" TITLE="Where do you live?" ID="3">
        <CHOICE KEY="1" MIN="1" MAX="40"/>
    </QUESTION>
    <QUESTION MODE="TEXT" TITLE="Your profession" ID="4"><CHOICE KEY="2" MAX="40"/></QUESTION>
    <QUESTION MODE="TEXTAREA" TITLE="Anything else that you would like to tell us" ID="5">
        <CHOICE KEY="3" MAX="400"/>
    </QUESTION>
</QUESTIONNAIRE>)";

}  // namespace aulivo::service
