set(label threads)
