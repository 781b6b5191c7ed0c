# Writes the source of kDrawingCode: cmake -D LIBRARY=… -D SOURCE=… -P DrawingCode.cmake
file(SHA1 ${LIBRARY} checksum)
file(WRITE ${SOURCE} "#include \"content/tool/DrawingCode.h\"\n\nconst std::string content::kDrawingCode = \"${checksum}\";\n")
