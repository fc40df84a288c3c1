// The web engine exports a close() of its own, which the linker prefers to the system's. So every program that closes
// a file would load the whole engine at its start. With --wrap=close, those calls come here instead.

extern "C" int __close(int descriptor);

extern "C" int __wrap_close(int descriptor)
{
    return __close(descriptor);
}
