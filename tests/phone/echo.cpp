// The game's end of the bridge, as BridgeTest.java needs it: answers turn into calls.
#include <SDL_main.h>
#include <jni.h>

#include <vector>

#include "host/Host.h"

static std::string joined(const auto&... values) {
    std::string line;
    const auto add = [&](const auto& value) {
        if constexpr (requires { std::to_string(value); }) line += std::to_string(value) + ",";
        else line += value + ",";
    };
    (add(values), ...);
    line.pop_back();
    return line;
}

#define NATIVE(type, name) extern "C" JNIEXPORT type JNICALL Java_com_qeworks_BridgeTest_##name

NATIVE(void, echo)(JNIEnv*, jclass) {
    using Text = const std::string&;
    hostAnswers.LoginSuccess = [](Text a, Text b, Text c, Text d) { host.OpenMsgBox(joined(a, b, c, d), 4); };
    hostAnswers.PutPeluUserInfo = [](const auto&... values) { host.OpenUrl(joined(values...), 0); };
    hostAnswers.BuyProductResult = [](int64_t order, bool paid) {
        host.Buy(paid ? "paid" : "not paid", order, "");
    };
    hostAnswers.SetLocalInfo = [](bool agreed, Text channel) {
        host.SetHaveLogin(agreed);
        host.SetClipboard(channel);
    };
    hostAnswers.SetLocalShiMingState = [](bool verified) { host.SaveShiMingStatus(joined(verified)); };
    hostAnswers.LoginFail = [] { host.OpenPeluCenter(); };
    hostAnswers.ReTry = [] { host.AgreeZCXY(); };
    hostAnswers.Exit = [] { host.RefuseZCXY(); };
    hostAnswers.OpenUpdateUrl = [] { host.InitSDK(); };
    hostAnswers.KeyboardWillShow = [](int height) { host.OpenPelu(height); };
    hostAnswers.KeyboardWillHide = [] { host.Logout(); };
}

NATIVE(void, frame)(JNIEnv*, jclass) { director::step(0); }

NATIVE(void, callTheRest)(JNIEnv*, jclass) {
    host.OpenPelu(1);
    host.GetLocalShiMingStatus("用户");
    host.Logout();
    host.GetUserInfo("", 0);
    host.GetLocalInfo();
    host.onQeCreateRole(1001);
    host.onQeEnterServer(1001, 5, 100);
    host.onQeLevelUp(1001, 6, -1);
    host.OptLocalPush(1, int64_t{1} << 62, "火车到站了");
}

NATIVE(jint, play)(JNIEnv* env, jclass, jobjectArray words) {
    std::vector<std::string> texts;
    for (jsize i = 0; i < env->GetArrayLength(words); ++i) {
        const auto word = static_cast<jstring>(env->GetObjectArrayElement(words, i));
        const char* text = env->GetStringUTFChars(word, nullptr);
        texts.push_back(text);
        env->ReleaseStringUTFChars(word, text);
    }
    std::vector<char*> pointers;
    for (std::string& text : texts) pointers.push_back(text.data());
    return SDL_main(static_cast<int>(pointers.size()), pointers.data());
}
