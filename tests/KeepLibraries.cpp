// Linked to every test under the sanitizers. Libraries that a test loads stay loaded: the leak check can only
// tell their caches from ours while they are there.
extern "C" int dlclose(void*) { return 0; }
