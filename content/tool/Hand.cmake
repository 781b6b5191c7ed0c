# Writes the source of kHand: cmake -D LIBRARY=… -D SOURCE=… -P Hand.cmake
file(SHA1 ${LIBRARY} hand)
file(WRITE ${SOURCE} "#include \"content/tool/Hand.h\"\n\nconst std::string content::kHand = \"${hand}\";\n")
