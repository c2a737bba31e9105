// Linked to every test under the sanitizers. Libraries that a test loads stay loaded: the leak check can only tell
// their caches from ours while they are there.
#include <dlfcn.h>
#include <gtest/gtest.h>
#include <link.h>

namespace {
struct KeepLibraries : testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override {
        std::vector<std::string> names;
        const auto note = [](dl_phdr_info* library, size_t, void* names) {
            static_cast<std::vector<std::string>*>(names)->push_back(library->dlpi_name);
            return 0;
        };
        dl_iterate_phdr(note, &names);
        for (const std::string& name : names) dlopen(name.c_str(), RTLD_LAZY | RTLD_NOLOAD | RTLD_NODELETE);
    }
};

const bool added = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new KeepLibraries);
    return true;
}();
}  // namespace
