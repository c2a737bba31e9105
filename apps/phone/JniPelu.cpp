// The phone's side of the platform: the app's class com.qeworks.JniPelu calls the natives below, and is
// called through its static methods. Texts go there as UTF-8 bytes.
#include <jni.h>

#include "base/Log.h"
#include "host/DesktopHost.h"
#include "host/Host.h"

namespace {

JavaVM* machine = nullptr;
jclass app = nullptr;

/// Of this thread, which may be one that Java doesn't know yet.
JNIEnv* environment() {
    void* known = nullptr;
    if (machine->GetEnv(&known, JNI_VERSION_1_6) == JNI_OK) return static_cast<JNIEnv*>(known);
    struct Place {  // phones and desktops declare the parameter differently
        JNIEnv** env;
        operator JNIEnv**() const { return env; }
        operator void**() const { return reinterpret_cast<void**>(env); }
    };
    struct Guest {
        JNIEnv* env = nullptr;
        Guest() {
            if (machine->AttachCurrentThread(Place{&env}, nullptr) != JNI_OK) env = nullptr;
        }
        ~Guest() {
            if (env) machine->DetachCurrentThread();
        }
    };
    [[clang::always_destroy]] thread_local const Guest guest;
    return guest.env;
}

/// What Java threw must be gone before the next call.
bool failed(JNIEnv* env) {
    if (!env->ExceptionCheck()) return false;
    env->ExceptionDescribe();
    env->ExceptionClear();
    return true;
}

// ---- into Java

/// An argument as Java wants it, for as long as the call lasts.
class Argument {
 public:
    Argument(JNIEnv*, int value) { value_.i = value; }
    Argument(JNIEnv*, bool value) { value_.z = value; }
    Argument(JNIEnv*, int64_t value) { value_.j = value; }
    Argument(JNIEnv* env, const std::string& text) : env_(env) {
        const auto size = static_cast<jsize>(text.size());
        const jbyteArray bytes = env->NewByteArray(size);
        if (bytes) env->SetByteArrayRegion(bytes, 0, size, reinterpret_cast<const jbyte*>(text.data()));
        value_.l = bytes;
    }
    ~Argument() {
        if (env_) env_->DeleteLocalRef(value_.l);
    }
    Argument(const Argument&) = delete;
    operator jvalue() const { return value_; }

 private:
    JNIEnv* env_ = nullptr;
    jvalue value_{};
};

constexpr const char* descriptor(int) { return "I"; }
constexpr const char* descriptor(bool) { return "Z"; }
constexpr const char* descriptor(int64_t) { return "J"; }
const char* descriptor(const std::string&) { return "[B"; }

template <class... Args>
void toJava(HostCall<Args...>& call, const char* method) {
    call = [method](Args... args) {
        JNIEnv* env = environment();
        if (!env) return;
        const std::string signature = "(" + (std::string() + ... + descriptor(args)) + ")V";
        const jmethodID id = env->GetStaticMethodID(app, method, signature.c_str());
        if (failed(env)) return;
        // The last one is there for calls without arguments.
        env->CallStaticVoidMethodA(app, id,
                                   std::initializer_list<jvalue>{Argument(env, args)..., jvalue{}}.begin());
        failed(env);
    };
}

// ---- from Java

/// Java's own conversion writes signs beyond the first 65536 in a way that nobody else reads.
std::string text(JNIEnv* env, jstring string) {
    std::string out;
    if (!string) return out;
    std::u16string units(static_cast<size_t>(env->GetStringLength(string)), u'\0');
    env->GetStringRegion(string, 0, static_cast<jsize>(units.size()), reinterpret_cast<jchar*>(units.data()));
    for (size_t i = 0; i < units.size(); ++i) {
        char32_t c = units[i];
        if (c >= 0xD800 && c < 0xE000) {
            const char32_t low = i + 1 < units.size() ? units[i + 1] : 0;
            const bool pair = c < 0xDC00 && low >= 0xDC00 && low < 0xE000;
            c = pair ? 0x10000 + ((c - 0xD800) << 10) + (low - 0xDC00) : 0xFFFD;
            i += pair;
        }
        const int more = c < 0x80 ? 0 : c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
        constexpr int kFirst[] = {0, 0xC0, 0xE0, 0xF0};
        out += static_cast<char>(kFirst[more] | static_cast<int>(c >> (6 * more)));
        for (int rest = more - 1; rest >= 0; --rest)
            out += static_cast<char>(0x80 | (c >> (6 * rest) & 0x3F));
    }
    return out;
}

}  // namespace

#define NATIVE(name, ...)                                                                           \
    extern "C" JNIEXPORT void JNICALL Java_com_qeworks_JniPelu_##name([[maybe_unused]] JNIEnv* env, \
                                                                      jclass __VA_OPT__(, ) __VA_ARGS__)

NATIVE(LoginSuccess, jstring user, jstring token, jstring more, jstring evenMore) {
    hostAnswers.LoginSuccess(text(env, user), text(env, token), text(env, more), text(env, evenMore));
}
NATIVE(LoginFail) { hostAnswers.LoginFail(); }
NATIVE(ReTry) { hostAnswers.ReTry(); }
NATIVE(Exit) { hostAnswers.Exit(); }
NATIVE(OpenUpdateUrl) { hostAnswers.OpenUpdateUrl(); }
NATIVE(PutPeluUserInfo, jint player, jstring name, jstring head, jint a, jint b, jint c, jstring distance,
       jboolean own) {
    hostAnswers.PutPeluUserInfo(player, text(env, name), text(env, head), a, b, c, text(env, distance), own);
}
NATIVE(BuyProductResult, jlong order, jboolean paid) { hostAnswers.BuyProductResult(order, paid); }
NATIVE(SetLocalInfo, jboolean agreed, jstring channel) {
    hostAnswers.SetLocalInfo(agreed, text(env, channel));
}
NATIVE(SetLocalShiMingState, jboolean verified) { hostAnswers.SetLocalShiMingState(verified); }
NATIVE(KeyboardWillShow, jint height) { hostAnswers.KeyboardWillShow(height); }
NATIVE(KeyboardWillHide) { hostAnswers.KeyboardWillHide(); }

extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* vm, void*) {
    machine = vm;
    JNIEnv* env = environment();
    // Found here, where the app's own classes are known; on other threads Java looks among its own only.
    const jclass found = env ? env->FindClass("com/qeworks/JniPelu") : nullptr;
    if (!found || failed(env)) {
        log("The app has no class com.qeworks.JniPelu");
        return JNI_ERR;
    }
    app = static_cast<jclass>(env->NewGlobalRef(found));
#define TO_JAVA(name) toJava(host.name, #name)
    TO_JAVA(OpenMsgBox);
    TO_JAVA(OpenPelu);
    TO_JAVA(OpenPeluCenter);
    TO_JAVA(SetHaveLogin);
    TO_JAVA(Logout);
    TO_JAVA(AgreeZCXY);
    TO_JAVA(RefuseZCXY);
    TO_JAVA(InitSDK);
    TO_JAVA(GetLocalShiMingStatus);
    TO_JAVA(SaveShiMingStatus);
    TO_JAVA(GetUserInfo);
    TO_JAVA(Buy);
    TO_JAVA(GetLocalInfo);
    TO_JAVA(onQeCreateRole);
    TO_JAVA(onQeEnterServer);
    TO_JAVA(onQeLevelUp);
    TO_JAVA(OpenUrl);
    TO_JAVA(OptLocalPush);
    TO_JAVA(SetClipboard);
#undef TO_JAVA
    // The browser is the game's business; the app only hears of it.
    host.OpenUrl = [tell = host.OpenUrl](const std::string& url, int mode) {
        openInBrowser(url);
        tell(url, mode);
    };
    return JNI_VERSION_1_6;
}
